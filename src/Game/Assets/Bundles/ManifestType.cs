namespace Kelvar;

/// <summary>Where a list of bundles came from.</summary>
public enum ManifestType
{
    None = 0,

    /// <summary>The few bundles that the start needs.</summary>
    Embedded = 1,

    /// <summary>All bundles that ship with the program.</summary>
    Inline = 2,

    /// <summary>Those of the asset server.</summary>
    Remote = 3,
}
