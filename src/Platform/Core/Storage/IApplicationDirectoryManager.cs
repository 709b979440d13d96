using System.ComponentModel;

namespace OmbrelNet.Framework;

/// <summary>The framework's own folders: for the device, and for the account in use. Announces when the account's change.</summary>
public interface IApplicationDirectoryManager : INotifyPropertyChanged
{
    IDirectory SystemPersistent { get; }

    IDirectory SystemTemporary { get; }

    IDirectory DevicePersistent { get; }

    IDirectory DeviceCache { get; }

    IDirectory DeviceTemporary { get; }

    IDirectory UserPersistent { get; }

    IDirectory UserCache { get; }

    IDirectory UserTemporary { get; }
}

public enum PathType
{
    UserTemporary = 0,
    UserPersistent = 1,
    DeviceTemporary = 2,
    DevicePersistent = 3,
}

public enum PathContext
{
    Cache = 0,
    CriticalRetry = 1,
    Store = 2,
}

public static class ApplicationDirectoryManagerExtensions
{
    public static IDirectory Get(this IApplicationDirectoryManager manager, PathType type, PathContext context) => type switch
    {
        PathType.UserTemporary => manager.UserTemporary,
        PathType.UserPersistent => context == PathContext.Cache ? manager.UserCache : manager.UserPersistent,
        PathType.DeviceTemporary => manager.DeviceTemporary,
        PathType.DevicePersistent => context == PathContext.Cache ? manager.DeviceCache : manager.DevicePersistent,
        _ => throw new ArgumentOutOfRangeException(nameof(type)),
    };
}
