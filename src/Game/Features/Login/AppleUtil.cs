/*
 * Puts a downloaded picture on an image from a coroutine: a task does the loading while the
 * enumerator yields once a frame until it has ended. The caller decides with fromCache whether the
 * picture may come from the shared Cache and is kept there. A failure ends in a logged warning.
 */
using System.Collections;
using Kelvar.Engine;
using OmbrelNet.Framework;
using Zodireru.Cdn;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Fetches the picture of the button for Sign in with Apple.</summary>
public static class AppleUtil
{
    private const string SpriteName = "SignInWithApple";

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    /// <summary>By their addresses.</summary>
    public static Dictionary<string, Sprite> Cache { get; } = [];

    /// <summary>A picture that cannot be had leaves the image as it is.</summary>
    public static IEnumerator LoadSignInWithAppleSprite(Picture image, bool fromCache, string? url)
    {
        if (string.IsNullOrEmpty(url))
        {
            yield break;
        }

        var loading = fromCache && Cache.TryGetValue(url, out var known) ? Task.FromResult(known) : DownloadAsync(url);
        while (!loading.IsCompleted)
        {
            yield return null;
        }

        // A cancelled task has no exception, so the warning then falls back to its text about
        // time.
        if (!loading.IsCompletedSuccessfully)
        {
            Log.Warning($"The picture {url} could not be downloaded: {loading.Exception?.InnerException?.Message ?? "No answer came in time."}");
            yield break;
        }

        if (fromCache)
        {
            Cache[url] = loading.Result;
        }

        // The image may have gone during the frames spent waiting.
        if (image.IsAlive)
        {
            (image.Art, image.GameObject.Active) = (loading.Result, true);
        }
    }

    private static async Task<Sprite> DownloadAsync(string url)
    {
        var request = new RawHttpRequest { Url = url, SizeLimit = CdnAssetDownloader.MaxFileSize };
        var answer = await ApplicationFacade.GetService<IHttpProtocol>()!.SendAsync(request, CancellationToken.None, Patience);
        // Any other code, such as 404, faults the task and so ends in the warning above.
        return answer.ResponseCode == 200
            ? Sprite.FromPicture($"cdn:{SpriteName}", CdnPicture.Decode(answer.Response))
            : throw new InvalidDataException($"The server answered with {answer.ResponseCode}.");
    }
}
