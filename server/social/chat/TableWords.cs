namespace Velmora.Server;

/// <summary>What computer players say at a table. Everybody there reads the same line, so each is understood in both languages.</summary>
internal static class TableWords
{
    public static readonly string[] Hello = ["hi", "hii", "hello", "Hi all", "hello hello", "hi hi :D", "Hey!", "alo alo", "hi ^^", "GL :)"];

    public static readonly string[] Beaten = ["huhu", "oh no", "noooo", "T_T", "omg :((", "hic", "aaaa", ":((("];
    public static readonly string[] Beats = ["haha", "hehe", "kaka", "boom!", "=))", "hihi :P"];

    public static readonly string[] InstantWin = ["yeah!!", "wow =))", "OMG", "jackpot!"];
    public static readonly string[] SeesInstantWin = ["wow!!", "gg", "VIP!!", "wow wow"];

    public static readonly string[] Bye = ["bye", "bye bye", "bb", "gg bye", "bye all ^^", "ok bye", "bye, tks", "gg all"];
}
