namespace Kelvar;

/// <summary>The pictures that a screen still has to download. A partial path lacks the folder of the texture format.</summary>
public sealed class MixedFormatImagePaths
{
    private readonly HashSet<string> _fullImagePaths = [];
    private readonly HashSet<string> _partialImagePaths = [];

    public int Count => _fullImagePaths.Count + _partialImagePaths.Count;

    public List<string> FullImagePaths => [.. _fullImagePaths];

    public List<string> PartialImagePaths => [.. _partialImagePaths];

    /// <summary>The full ones first.</summary>
    public List<string> CombinedImagePaths => [.. _fullImagePaths.Union(_partialImagePaths)];

    public void Add(string cdnImagePath, bool isPartialPath) => (isPartialPath ? _partialImagePaths : _fullImagePaths).Add(cdnImagePath);

    /// <summary>Takes out one path, a partial before a full one.</summary>
    public bool Remove(string imageToRemove) => _partialImagePaths.Remove(imageToRemove) || _fullImagePaths.Remove(imageToRemove);

    public void Clear()
    {
        _fullImagePaths.Clear();
        _partialImagePaths.Clear();
    }
}
