/*
 * Keeps a copy of each critical request on disk so that a command whose answer never came can be
 * sent again, even by a later run of the program. Save writes the file and notes the waiting
 * request in _awaited; Remove then deletes both, while Release drops only the note and leaves the
 * file. RetryAsync goes through the files nobody waits for, sends their requests through the
 * request manager and reports the outcome in CriticalRetriesSent. Save may change the request's
 * number, so it has to run before the request is handed over for sending.
 */
using System.Collections.Concurrent;
using System.ComponentModel;
using Kelvar.Engine;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(ISfcCriticalRetry))]
[method: Inject]
public sealed class SfcCriticalRetry(
    IDeviceInformation device,
    IApplicationDirectoryManager directories,
    ISequenceCounter sequenceCounter,
    ISessionInformation session,
    ISfcRequestManager requestManager) : ISfcCriticalRetry
{
    /// <summary>The files of requests whose senders still wait for the answer.</summary>
    private readonly ConcurrentDictionary<SfcRequest, StoredRequest> _awaited = new(ReferenceEqualityComparer.Instance);

    private Task _pass = Task.CompletedTask;

    public event EventHandler<SfcCriticalRetryArgs>? CriticalRetriesSent;

    private CriticalFiles Files => new(directories.Get(PathType.UserPersistent, PathContext.CriticalRetry));

    public void Save(SfcRequest request)
    {
        ArgumentNullException.ThrowIfNull(request);
        // A request marked Critical came from a file that is still there; saving it again would
        // leave a second copy.
        if (!request.IsCritical || request.Retry == RetryState.Critical)
        {
            return;
        }

        var files = Files;
        if (files.IsUnset)
        {
            throw new InvalidOperationException("Directory is unset.");
        }

        var name = Reserve(request, files);
        try
        {
            // A failed write costs only the copy: it is logged and no entry is made, so a later
            // Remove does nothing. A High request on a full disk is the exception, and there the
            // error reaches the caller.
            files.Write(name, request);
            _awaited[request] = new StoredRequest(files, name);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException && !(request.CriticalLevel == CriticalLevel.High && DiskSpace.IsExhausted(error)))
        {
            Log.Warning($"The command {request.Id} is sent without a copy on disk: {error.Message}");
        }
    }

    public void Remove(SfcRequest request)
    {
        if (_awaited.TryRemove(request, out var stored))
        {
            stored.Files.Remove(stored.Name);
        }
    }

    /// <summary>
    /// The file stays, so the next pass takes it for abandoned and sends it.
    /// </summary>
    public void Release(SfcRequest request) => _awaited.TryRemove(request, out _);

    public void Purge()
    {
        var files = Files;
        if (files.IsUnset)
        {
            throw new InvalidOperationException("Directory is unset.");
        }

        foreach (var name in files.List())
        {
            files.Remove(name);
        }
    }

    /// <summary>A pass that a lost connection left behind ends first: its requests fail at once.</summary>
    public Task RetryAsync() => _pass = RetryAfterAsync(_pass);

    /// <summary>Numbers begin anew with each run of the program, so one may still belong to a request of an earlier run.</summary>
    private string Reserve(SfcRequest request, CriticalFiles files)
    {
        request.RenewSequenceId();
        request.Hash = "";
        // The number is part of what keeps names apart: if the file for 7 exists, the loop draws
        // numbers until one is free.
        while (request.SequenceId == SfcRequest.SequenceIdUnset || files.Exists(CriticalFiles.NameOf(request)))
        {
            request.SequenceId = sequenceCounter.GetNextId();
        }

        return CriticalFiles.NameOf(request);
    }

    private async Task RetryAfterAsync(Task previous)
    {
        // Files are listed only after the previous pass has ended; otherwise one that it is still
        // sending would be sent twice.
        await previous.Ended();
        var files = Files;
        var report = new SfcCriticalRetryArgs();
        foreach (var name in files.List())
        {
            // Files whose senders still wait are passed over, since sending them here would run
            // the command a second time.
            if (!_awaited.Values.Contains(new StoredRequest(files, name)) && files.TryLoad(name, out var content))
            {
                await RetryAsync(files, name, SfcCriticalRetrySerializer.TryRead(content), report);
            }
        }

        // Unreadable files are deleted without being reported, so a pass that met nothing else
        // raises no event.
        if (report.SentRequests.Count + report.SkippedRequests.Count > 0)
        {
            CriticalRetriesSent?.Invoke(this, report);
        }
    }

    private async Task RetryAsync(CriticalFiles files, string name, SfcRequest? request, SfcCriticalRetryArgs report)
    {
        if (request == null)
        {
            files.Remove(name);
            return;
        }

        // These can't succeed later either, so the file goes too. A Low request counts only on the
        // device of the last session.
        if (!request.IsValid() || (request.CriticalLevel == CriticalLevel.Low && session.LastDeviceUid != device.DeviceUid))
        {
            report.SkippedRequests.Add(request);
            files.Remove(name);
            return;
        }

        // The stored number belongs to an earlier send; unset, it makes the request manager draw a
        // new one.
        request.SequenceId = SfcRequest.SequenceIdUnset;
        request.Retry = RetryState.Critical;
        var sending = requestManager.SendAsync(request);
        await sending.Ended();
        if (sending.IsCompletedSuccessfully)
        {
            report.SentRequests.Add(request);
            files.Remove(name);
        }
        else
        {
            // The file is kept here, unlike for the skipped requests above, so the next pass tries
            // again.
            report.SkippedRequests.Add(request);
        }
    }

    /// <summary>
    /// Holds the directory along with the name, because Files is worked out anew on each access and
    /// the path may have changed between Save and Remove.
    /// </summary>
    private readonly record struct StoredRequest(CriticalFiles Files, string Name);
}
