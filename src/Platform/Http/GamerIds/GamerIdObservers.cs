using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>Keeps the cache from bringing back a name or a picture that the player has changed.</summary>
[Interesting]
public static class GamerIdObservers
{
    [ResponseWrite(typeof(ChangeGamerIdResponse), typeof(GetGamerIdResponse), 0)]
    public static bool ChangeGamerId(object? request, object? response, CacheEntry entry) => entry.Drop();

    [ResponseWrite(typeof(ChangeGamerIdIconIdResponse), typeof(GetGamerIdResponse), 0)]
    public static bool ChangeGamerIdIconId(object? request, object? response, CacheEntry entry) => entry.Drop();
}
