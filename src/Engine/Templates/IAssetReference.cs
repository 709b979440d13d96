namespace Kelvar.Engine;

/// <summary>An authored value that names an asset without loading it. Templates write it like the asset itself.</summary>
public interface IAssetReference
{
    Type AssetType { get; }

    /// <param name="bundleName">Empty for an asset that lies in no bundle.</param>
    void PointAt(string assetName, string bundleName);
}
