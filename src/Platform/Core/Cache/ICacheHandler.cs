namespace OmbrelNet.Framework;

/// <summary>Knows how the objects of one cache are kept, and which of them are still to be trusted.</summary>
public interface ICacheHandler
{
    Persistence Persistence { get; }

    Scope Scope { get; }

    LoadCondition LoadCondition { get; }

    TimeSpan Time { get; }

    TimeSpan Cycle { get; }

    /// <summary>The present versions.</summary>
    CacheMetadata Metadata { get; }

    bool IsValid(CacheMetadata metadata);
}

public static class CacheHandlerExtensions
{
    /// <summary>The folder for the handler's objects; none when they belong to nobody.</summary>
    public static CacheLocation? GetLocation(this ICacheHandler handler)
    {
        var permanent = handler.Persistence.HasFlag(Persistence.Permanent);
        return handler.Scope switch
        {
            Scope.Device => permanent ? CacheLocation.DevicePermanent : CacheLocation.DeviceTemporary,
            Scope.User => permanent ? CacheLocation.UserPermanent : CacheLocation.UserTemporary,
            _ => null,
        };
    }
}
