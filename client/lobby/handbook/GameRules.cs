namespace Velmora.Client;

/// <summary>One thing to know: a text, and cards that show it. <paramref name="Beaten"/> lies beside them, overcome.</summary>
/// <param name="Text">Its key; the title has the same with "_title".</param>
/// <param name="Cards">As "3S 3H", empty for none.</param>
public readonly record struct Rule(string Text, string Cards = "", string Beaten = "");

/// <summary>The rules of the game, in the order in which a new player needs them. Every handbook shows these pages.</summary>
public static class GameRules
{
    public static readonly Rule[] Start =
    [
        new("rules_aim"),
        new("rules_order", "3S 4S 5S 6S 7S 8S 9S 10S JS QS KS AS 2S"),
        new("rules_suits", "9S 9C 9D 9H"),
        new("rules_turn"),
        new("rules_pass"),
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
        new("rules_two_price"),
    ];

    public static readonly Rule[] Results =
    [
        new("rules_places"),
        new("rules_locked"),
        new("rules_white_twos", "2S 2C 2D 2H"),
        new("rules_white_dragon", "3D 4S 5H 6C 7S 8D 9H 10C JS QD KH AC"),
        new("rules_white_pairs", "3S 3H 5C 5D 8S 8C 9D 9H JS JD AC AH"),
        new("rules_white_five", "4S 4H 5C 5D 6S 6C 7D 7H 8S 8D"),
        new("rules_white_triples", "6S 6C 6H 7S 7D 7H 8C 8D 8H"),
    ];

    public static readonly Rule[] Modes =
    [
        new("rules_mode_classic"),
        new("rules_mode_count"),
        new("rules_mode_duel"),
        new("rules_mode_ranked"),
    ];
}
