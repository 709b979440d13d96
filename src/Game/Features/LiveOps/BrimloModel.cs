using Ombrel.Brimlo;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The live events that were running when the server was last asked.</summary>
public sealed class BrimloModel : IModel
{
    public List<BrimloEvent> BrimloEvents { get; } = [];

    /// <summary>Those of them that add extras to rewards.</summary>
    public List<BonusRewardEventV2> RewardEvents { get; } = [];

    public bool IsFetching { get; set; }

    /// <summary>A login right after a fetch needs no other.</summary>
    public bool BrimloNeedUpdate() =>
        ApplicationFacade.GetModel<GameSyncModel>().GameSyncData[GameSyncType.Brimlo].LastRefreshTimestamp + TimeModel.MinutesToMsLong
        < ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    /// <summary>The events don't belong to a player: they stay until the next ones arrive.</summary>
    public void Clear()
    {
    }
}
