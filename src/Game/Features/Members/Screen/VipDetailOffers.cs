using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The cards that tell what members get: one large, and three small ones below it.</summary>
public sealed partial class VipDetailOffers : Component
{
    /// <summary>What only comes with a membership that is paid for, and so not with a trial.</summary>
    [Authored] private GameObject[] _forBuyers = [];
    [Authored] private GameObject[] _forNewcomers = [];
    [Authored] private GameObject[] _forMembers = [];
    [Authored] private VipDetailDragonOffer _dragonOffer;
    [Authored] private VipDetailRosterOffer _rosterOffer;
    [Authored] private VipDetailCardOffer _cardOffer;

    /// <summary>Whom they are shown to.</summary>
    public enum DisplayType
    {
        NeverSubscribed,
        Trial,
        Resubscribe,
        Subscribed,
    }

    public void Setup(DisplayType displayType)
    {
        Clear();
        var (isNew, config) = (displayType is DisplayType.NeverSubscribed or DisplayType.Trial, SubscriptionModel.Config);
        Array.ForEach(_forBuyers, card => card.Active = displayType == DisplayType.NeverSubscribed);
        Array.ForEach(_forNewcomers, card => card.Active = isNew);
        Array.ForEach(_forMembers, card => card.Active = !isNew);
        if (DragonDatabase.Get().GetDragonById(config.ExclusiveDragonId) is not { } dragon)
        {
            return;
        }

        if (isNew)
        {
            _dragonOffer.Setup(dragon);
            _rosterOffer.Setup(config.ExtraRosterSpaces);
        }
        else
        {
            _cardOffer.Setup(dragon, ApplicationFacade.GetModel<SubscriptionModel>().Data.DragonsGiven.Contains(dragon.Id!));
        }
    }

    public void Clear()
    {
        _cardOffer.Clear();
        _rosterOffer.Clear();
    }
}
