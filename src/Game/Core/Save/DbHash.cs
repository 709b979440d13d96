namespace Kelvar;

/// <summary>The hashes of a content database: that of the cached copy, which also names its file, and the server's.</summary>
public sealed record DbHash(string? Local, string? Remote);
