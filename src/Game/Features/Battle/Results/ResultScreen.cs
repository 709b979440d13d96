using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>A screen at the end of a battle. It is filled each time it is shown.</summary>
public abstract partial class ResultScreen : Component
{
    protected static BattleModel Battle => ApplicationFacade.GetModel<BattleModel>();

    /// <summary>What the back key does.</summary>
    public abstract void OnBackOut();

    /// <summary>Tells where the battle was.</summary>
    public virtual void ShowPlace(Sprite? land, bool isLake)
    {
    }

    /// <summary>Lets the battle's end go on to the rewards. A second press finds the battle gone.</summary>
    protected static void MoveEndSequence()
    {
        if (ApplicationFacade.TryGetEventBus<Battle4EventBus>(out var eventBus))
        {
            eventBus.MoveEndSequence.Invoke();
        }
    }
}
