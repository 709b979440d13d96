/*
 * Fetches a bundle in a routine that the constructor wraps in Promise. Run first checks a cached
 * copy; failing that, it waits for the gate's approval and downloads in up to three attempts. What
 * Run yields is its report: floats are progress, and the result of Load or a reason ends the
 * routine. File reading, checksums and storing happen in tasks off the frame, and Attempt turns
 * their failures into text that Run can branch on.
 */
using System.Collections;
using Kelvar.Engine;
using Ombrel.Assets;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Brings one bundle of the asset server: from the cache, or into it. Nothing is loaded that differs from what the manifest says.</summary>
internal sealed class DownloadOperation
{
    /// <summary>
    /// In bytes, 512 &lt;&lt; 20 is 536870912. An entry up to this size survives the cast to int in
    /// FetchAsync.
    /// </summary>
    public const int LargestBundle = 512 << 20;

    private const int Attempts = 3;
    private const float SecondsBetweenAttempts = 2;

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    private readonly ServerManifestEntry _entry;
    private readonly DownloadGate _gate;
    private readonly BundleCache _cache = BundleCache.Default;
    private readonly CancellationTokenSource _abort = new();
    /// <summary>
    /// Bytes of the running attempt. The request's progress callback writes it and Follow reads it,
    /// perhaps on different threads, hence the Volatile calls.
    /// </summary>
    private long _received;

    public DownloadOperation(ServerManifestEntry entry, DownloadGate gate)
    {
        (_entry, _gate) = (entry, gate);
        Promise = new BundlePromise(Run().ToRecursive());
        Promise.AddCancelled(Abort);
    }

    public BundlePromise Promise { get; }

    public string BundleName => _entry.BundleName;

    public decimal DownloadSizeInMb => BundleManager.ToMegabytes(_entry.Size);

    private string CachedFile => _cache.PathOf(BundleName, _entry.Version);

    /// <summary>
    /// Cancelling reaches FetchAsync, which holds the token; a check of the cached file runs to its
    /// end.
    /// </summary>
    public void Abort()
    {
        _abort.Cancel();
        _gate.Leave(this);
    }

    /// <summary>Gives the reason why the work has failed, whatever it was; none when it hasn't.</summary>
    private static async Task<string?> Attempt(Task work)
    {
        try
        {
            // The returned task doesn't fault, so Run can read Result without a throw. A cancelled
            // request comes out as a reason as well.
            await work.ConfigureAwait(false);
            return null;
        }
        catch (Exception error)
        {
            return error.Message;
        }
    }

    private IEnumerator Run()
    {
        _cache.ClearVersions(BundleName, but: _entry.Version);
        if (_cache.IsVersionCached(BundleName, _entry.Version))
        {
            // A file that cannot be read throws inside the task and so counts as damaged, just
            // like a wrong checksum.
            var check = Attempt(Task.Run(() => Verify(File.ReadAllBytes(CachedFile))));
            yield return Follow(check);
            if (check.Result is null)
            {
                yield return Load();
            }

            Log.Warning($"The downloaded bundle \"{BundleName}\" is damaged on the disk, and is downloaded again.");
            _cache.ClearVersions(BundleName);
        }

        yield return _gate.WaitForApproval(this);
        // The loop has no exit of its own: a yielded bundle or reason ends it. Attempts 1 and 2
        // are followed by a pause of 2 seconds when they fail, and the third yields its reason.
        // The gate is left before the pause and entered again after it, while approval is asked
        // for once.
        for (var attempt = 1; ; attempt++)
        {
            yield return _gate.Enter(this);
            var request = Attempt(FetchAsync());
            yield return Follow(request);
            _gate.Leave(this);
            if (request.Result is not { } reason)
            {
                yield return Load();
            }
            else if (attempt == Attempts)
            {
                Log.Warning($"The bundle \"{BundleName}\" cannot be downloaded; the game's own version serves where there is one. {reason}");
                yield return reason;
            }

            // Otherwise the next Follow would begin with the progress of the failed attempt.
            _received = 0;
            yield return new WaitForSecondsRealtime(SecondsBetweenAttempts);
        }
    }

    private IEnumerator Follow(Task work)
    {
        while (!work.IsCompleted)
        {
            // With 5 MB of 20 received this gives 0.25. It stays 0 while a cached file is checked,
            // as nothing is received then.
            yield return (float)Volatile.Read(ref _received) / _entry.Size;
        }
    }

    /// <summary>The bundle, or the reason why there is none; either ends the routine.</summary>
    private object Load() => AssetBundles.LoadFromFile(BundleName, CachedFile) ?? (object)"It is no bundle for this version of the game.";

    private void Verify(byte[] data)
    {
        if (!_entry.Describes(data))
        {
            throw new InvalidDataException("Its size or checksum is not what the server has announced.");
        }
    }

    private async Task FetchAsync()
    {
        var request = new RawHttpRequest { Url = _entry.Address, SizeLimit = (int)_entry.Size, Progress = size => Volatile.Write(ref _received, size) };
        var http = ApplicationFacade.GetService<IHttpProtocol>()!;

        // Checking and storing take too long for a frame.
        var answer = await http.SendAsync(request, _abort.Token, Patience).ConfigureAwait(ConfigureAwaitOptions.ForceYielding);
        if (answer.ResponseCode != 200)
        {
            throw new InvalidDataException($"The server answered with {answer.ResponseCode}.");
        }

        // Checked before it is stored, because Load reads the stored file without checking it
        // again.
        Verify(answer.Response);
        // An abort may come while the checksum is computed, after the request has ended; this
        // keeps such a bundle out of the cache.
        _abort.Token.ThrowIfCancellationRequested();
        _cache.Store(BundleName, _entry.Version, answer.Response);
    }
}
