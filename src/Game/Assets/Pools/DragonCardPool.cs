using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The dragon cards that no screen uses. They are handed out empty and active; lists take theirs through a <see cref="LocalDragonCardPool"/>.</summary>
public sealed class DragonCardPool(PoolInfo<DragonCardUI> info, int initialCapacity)
    : GenericPool<DragonCardUI>(info.Create, null, info.Park, initialCapacity), IResource
{
    /// <summary>For the owner of a single card, which may have none, or may outlive the pool.</summary>
    public static void GiveBack(ref DragonCardUI? card)
    {
        if (card.IsAlive && ApplicationFacade.ResourceExist<DragonCardPool>())
        {
            ApplicationFacade.GetResource<DragonCardPool>().Pool(card!);
        }

        card = null;
    }

    protected override void OnGet(DragonCardUI instance, bool newInstance)
    {
        instance.ResetCard();
        instance.GameObject.Active = true;
    }

    protected override void OnPool(DragonCardUI pooled) => pooled.EventBus.ClearEvents();
}
