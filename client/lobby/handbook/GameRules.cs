namespace Velmora.Client;

/// <summary>One thing to know: a text, and what shows it.</summary>
/// <param name="Text">The key of the text; empty when the mascot says it.</param>
/// <param name="Cards">As "3S 3H", empty for none.</param>
/// <param name="Beaten">Cards that the others beat.</param>
/// <param name="Picture">The address of a picture, where no cards are.</param>
public readonly record struct Rule(string Text, string Cards = "", string Beaten = "", string Picture = "")
{
    /// <summary>The key of the title.</summary>
    public string Title { get; init; } = Text + "_title";
}

/// <summary>The rules of the game, in the order in which a new player needs them. Every handbook shows these pages.</summary>
public static class GameRules
{
    public static readonly Rule[] Start =
    [
        new("rules_aim", Picture: "ui/mark.webp"),
        new("rules_order", "3S 4S 5S 6S 7S 8S 9S 10S JS QS KS AS 2S"),
        new("rules_suits", "9S 9C 9D 9H"),
        new("rules_open", "3S"),
        new("rules_turn", Picture: "object/stopwatch.webp"),
        new("rules_higher", "9S 9H", "9C 9D"),
        new("rules_pass", Picture: "object/hand.webp"),
    ];

    public static readonly Rule[] Combinations =
    [
        new("rules_single", "KD"),
        new("rules_pair", "8C 8H"),
        new("rules_triple", "QS QD QH"),
        new("rules_straight", "5C 6H 7D 8S"),
        new("rules_four", "JS JC JD JH"),
        new("rules_three_pairs", "5S 5H 6C 6D 7S 7D"),
        new("rules_four_pairs", "5S 5H 6C 6D 7S 7D 8C 8H"),
    ];

    public static readonly Rule[] Twos =
    [
        new("rules_two", "5S 5H 6C 6D 7S 7D", "2H"),
        new("rules_pair_two", "JS JC JD JH", "2D 2H"),
        new("rules_triple_two", "2S 2D 2H"),
        new("rules_specials", "5S 5H 6C 6D 7S 7D 8C 8H", "JS JC JD JH"),
        new("rules_two_price", Picture: "ui/currency/pig-skin.webp"),
        new("rules_two_kept", Picture: "object/pig.webp"),
    ];

    public static readonly Rule[] InstantWins =
    [
        new("rules_white_twos", "2S 2C 2D 2H"),
        new("rules_white_dragon", "3D 4S 5H 6C 7S 8D 9H 10C JS QD KH AC"),
        new("rules_white_pairs", "3S 3H 5C 5D 8S 8C 9D 9H JS JD AC AH"),
        new("rules_white_five", "4S 4H 5C 5D 6S 6C 7D 7H 8S 8D"),
        new("rules_white_triples", "6S 6C 6H 7S 7D 7H 8C 8D 8H"),
    ];

    public static readonly Rule[] Results =
    [
        new("rules_places", Picture: "ui/coin.webp"),
        new("rules_locked", Picture: "object/lock.webp"),
        new("rules_white", Picture: "object/star-glowing.webp"),
        .. InstantWins,
    ];

    public static readonly Rule[] Modes =
    [
        new("rules_mode_classic", Picture: "ui/mascot.webp") { Title = "playnow_classic_txt" },
        new("rules_mode_count", Picture: "ui/cards.webp") { Title = "playnow_cardcount_txt" },
        new("rules_mode_duel", Picture: "object/swords.webp") { Title = "playnow_annihilation_txt" },
        new("rules_mode_ranked", Picture: "ui/rank/10.webp") { Title = "home_ranking" },
    ];
}
