using System.Collections;

namespace Kelvar;

/// <summary>Lets downloads wait for their turn.</summary>
internal sealed class DownloadGate
{
    private const int MostAtOnce = 6;

    private readonly HashSet<DownloadOperation> _activeWebRequest = [];

    /// <summary>Ends when the download may send its request, which counts as running until it leaves.</summary>
    public IEnumerator Enter(DownloadOperation download)
    {
        while (_activeWebRequest.Count >= MostAtOnce)
        {
            yield return 0f;
        }

        _activeWebRequest.Add(download);
    }

    public void Leave(DownloadOperation download) => _activeWebRequest.Remove(download);
}
