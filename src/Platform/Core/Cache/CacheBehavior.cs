namespace OmbrelNet.Framework;

/// <summary>Where a cached object is kept besides the memory.</summary>
[Flags]
public enum Persistence
{
    None = 0,
    Session = 1,
    Disk = 2,
    DiskTemporary = Disk,
    Permanent = 4,
    DiskPermanent = Disk | Permanent,
}

/// <summary>To whom it belongs. What belongs to nobody stays in memory.</summary>
public enum Scope
{
    None = 0,
    User = 1,
    Device = 2,
}

/// <summary>When it may stand in for a request.</summary>
public enum LoadCondition
{
    None = 0,

    /// <summary>Before the request is sent.</summary>
    OnSend = 1,

    /// <summary>When the request is held back because there were too many.</summary>
    OnThrottled = 2,
}

/// <summary>The folder in which cached objects lie.</summary>
public enum CacheLocation : uint
{
    UserTemporary = 0,
    UserPermanent = 1,
    DeviceTemporary = 2,
    DevicePermanent = 3,
}

/// <summary>What to throw away.</summary>
[Flags]
public enum CachePurge
{
    None = 0,
    Memory = 1,
    Disk = 2,
    UserScope = 4,
    DeviceScope = 8,
    Both = UserScope | DeviceScope,
    Permanent = 16,
    Everything = Memory | Disk | Permanent,
}

/// <summary>How a cached object is kept. No time means that it never gets too old, no cycle that nothing refreshes it.</summary>
public readonly record struct CacheBehavior(
    Persistence Persistence,
    Scope Scope,
    LoadCondition LoadCondition,
    TimeSpan Time,
    TimeSpan Cycle);
