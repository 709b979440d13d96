/*
 * Gives each new sound one of the fixed places in _handles. TryStart checks the limits, finds or
 * empties a place, then claims it and plays. Later calls reach that place by its id through
 * GetHandle.
 */
namespace AudioSystem;

/// <content>Which sound gets which of the places.</content>
public sealed partial class AudioManager
{
    private AudioEventHandle? TryStart(AudioEvent? audioEvent)
    {
        if (audioEvent is null || !CheckPlayLimit(audioEvent) || GetOrEvictHandle(audioEvent) is not { } handle)
        {
            return null;
        }

        handle.Claim(audioEvent);
        audioEvent.Play(handle.Source);
        return handle;
    }

    /// <summary>
    /// A stopped sound that keeps its place still counts.
    /// </summary>
    private bool CheckPlayLimit(AudioEvent audioEvent)
    {
        int ofEvent = 0, ofGroup = 0;
        foreach (var handle in _handles)
        {
            ofEvent += handle.Event == audioEvent ? 1 : 0;
            ofGroup += handle.Event is { Group: { } group } && group == audioEvent.Group ? 1 : 0;
        }

        return IsBelow(ofEvent, audioEvent.MaxSimultaneousSounds) && IsBelow(ofGroup, audioEvent.Group?.MaxSimultaneousSounds ?? 0);
    }

    /// <summary>
    /// A sound without a group passes 0 as the group limit, which sets no bound.
    /// </summary>
    private static bool IsBelow(int count, int limit) => limit < 1 || count < limit;

    /// <summary>A sound can only push out one of its own group that is no more important.</summary>
    private AudioEventHandle? GetOrEvictHandle(AudioEvent audioEvent)
    {
        if (Array.Find(_handles, static handle => !handle.IsInUse) is { } free)
        {
            return free;
        }

        var lowest = GetLowestPriorityHandle(audioEvent.Group);
        if (lowest is null || lowest.Event!.Priority > audioEvent.Priority)
        {
            return null;
        }

        // Free drops OnDonePlaying without raising it, so the done callback of the pushed-out
        // sound doesn't run.
        lowest.Free();
        return lowest;
    }

    /// <summary>
    /// Relies on all places being in use, or Event would be null. A null group matches the sounds
    /// without one.
    /// </summary>
    private AudioEventHandle? GetLowestPriorityHandle(AudioGroup? group) =>
        _handles.Where(handle => handle.Event!.Group == group).MinBy(static handle => handle.Event!.Priority);

    private AudioEventHandle? GetHandle(int id)
    {
        var index = AudioEventHandle.GetIndexFromId(id);
        // Claim 2 of place 5 has the id 131077; once another claim takes the place, that id gives
        // null.
        return id != 0 && index < _handles.Length && _handles[index] is { IsInUse: true } handle && handle.UniqueId == id ? handle : null;
    }
}
