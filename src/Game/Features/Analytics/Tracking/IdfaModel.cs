using Kelvar.Data.OnlineOptions;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Whether the system asks before a player may be tracked for advertising, and how often the game may bring it up.</summary>
public sealed class IdfaModel : IModel
{
    /// <summary>Whether the system has such a question. No desktop has, so every flow goes on at once.</summary>
    public bool IsIos14OrLater { get; set; }

    /// <summary>Milliseconds between two of the game's own questions.</summary>
    public long PrepromptDelay => (OrvaneConfig.LoadedConfig?.GeneralConfig?.IdfaPrepromptDaysDelay ?? 0) * TimeModel.DaysToMsLong;

    public void Clear()
    {
    }
}
