namespace Kelvar;

/// <summary>Where assets come from.</summary>
public enum AssetLoadMode
{
    /// <summary>Straight from the program's files, without any manifest: where views are shown and no game is started.</summary>
    UseLocal = 0,

    /// <summary>From the bundles that the manifests list.</summary>
    UseBundles = 1,
}
