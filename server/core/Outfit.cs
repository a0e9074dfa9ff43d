namespace Velmora.Server;

/// <summary>
/// Things of a feature that each computer player gets once, so that no board, list or profile is empty for who comes alone. The
/// players of a store that exists get them too, at the first start with the feature.
/// </summary>
/// <param name="Name">Under which is noted who has them: never changed. Whatever is added later is a further outfit.</param>
/// <param name="Give">All computer players are there when it runs. Its chance is its own: with a seed each gets the same again.</param>
public sealed record Outfit(string Name, Action<Account, Random> Give);
