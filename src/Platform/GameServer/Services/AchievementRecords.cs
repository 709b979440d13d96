/*
 * Carries the requests and replies for reading achievements and for reporting progress on one. The
 * reply to the read has three lists on the wire, but each is an AchievementList over the same
 * Achievements list. An entry added through any of them lands in that one list and takes its state
 * from the list it came through.
 */
using System.Collections.ObjectModel;
using System.ComponentModel;
using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

public enum AchievementState
{
    [WireName("u")]
    Unlocked = 0,

    /// <summary>
    /// Differs from the list in the reply: this state is "i", while the InProgress list is sent as
    /// "p".
    /// </summary>
    [WireName("i")]
    InProgress = 1,

    [WireName("l")]
    Locked = 2,
}

public sealed class Achievement
{
    [SfcParameter("k")]
    public string? Key { get; set; }

    [SfcParameter("o")]
    public long Order { get; set; }

    [SfcParameter("t")]
    public string? Title { get; set; }

    [SfcParameter("d")]
    public string? Description { get; set; }

    [SfcParameter("ud")]
    public string? UnlockDescription { get; set; }

    [SfcParameter("i")]
    public string? ImageUrl { get; set; }

    [SfcParameter("si")]
    public List<SystemInfo>? SystemInfo { get; set; }

    [SfcParameter("mp", optional: true)]
    public long MaxProgress { get; set; }

    /// <summary>
    /// The attribute alone does not set the property: an Achievement made in code starts at 0.
    /// </summary>
    [SfcParameter("pv", optional: true), DefaultValue(-1)]
    public long Progress { get; set; }

    [SfcParameter("hi", optional: true)]
    public bool Hidden { get; set; }

    /// <summary>Follows from the list in which the server sent it.</summary>
    public AchievementState State { get; set; }
}

/// <summary>The achievement's counterpart in a system of its own, such as that of a console.</summary>
public sealed class SystemInfo
{
    [SfcParameter("as")]
    public string? System { get; set; }

    [SfcParameter("sk")]
    public string? Key { get; set; }

    [SfcParameter("sp")]
    public long Points { get; set; }
}

/// <summary>A way into the one list of all achievements: what goes in here has this list's state.</summary>
public sealed class AchievementList(List<Achievement> commonList, AchievementState state) : Collection<Achievement>(commonList)
{
    /// <summary>
    /// Add and Insert both come through here, so the state is set before the entry reaches the
    /// common list. Add appends to the whole: with two unlocked entries already in, InProgress.Add
    /// puts the next at index 2.
    /// </summary>
    protected override void InsertItem(int index, Achievement item)
    {
        item.State = state;
        base.InsertItem(index, item);
    }

    /// <summary>
    /// The index counts through the common list: Locked[0] = x replaces its first entry, whatever
    /// state that had.
    /// </summary>
    protected override void SetItem(int index, Achievement item)
    {
        item.State = state;
        base.SetItem(index, item);
    }
}

[SfcRequest("c.vg")]
public sealed class AchievementGetRequest : SfcRequest<AchievementGetResponse>, IRepeatable
{
    [SfcParameter("as")]
    public List<string>? Keys { get; set; }
}

[SfcResponse("c.vg")]
public sealed class AchievementGetResponse : SfcResponse
{
    /// <summary>
    /// Achievements is initialized before this body runs, so the three lists can wrap it. Each then
    /// shows the entries of all states, and clearing one clears them all; to get a single state,
    /// filter Achievements by State.
    /// </summary>
    public AchievementGetResponse()
    {
        Unlocked = new AchievementList(Achievements, AchievementState.Unlocked);
        InProgress = new AchievementList(Achievements, AchievementState.InProgress);
        Locked = new AchievementList(Achievements, AchievementState.Locked);
    }

    /// <summary>All of them, each with its state.</summary>
    public List<Achievement> Achievements { get; } = [];

    /// <summary>
    /// Without a setter the list can only be filled, not replaced, which keeps it tied to
    /// Achievements.
    /// </summary>
    [SfcParameter("u")]
    public AchievementList Unlocked { get; }

    [SfcParameter("p")]
    public AchievementList InProgress { get; }

    [SfcParameter("l")]
    public AchievementList Locked { get; }
}

[SfcRequest("c.vp")]
[IsCritical(CriticalLevel.Low)]
public sealed class AchievementUpdateRequest : SfcRequest<AchievementUpdateResponse>, IRepeatable
{
    [SfcParameter("k")]
    public string? Key { get; set; }

    [SfcParameter("p")]
    public long Value { get; set; }
}

[SfcResponse("c.vp")]
public sealed class AchievementUpdateResponse : SfcResponse
{
    [SfcParameter("u")]
    public bool Unlocked { get; set; }
}
