using System.Numerics;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The cards of one screen, borrowed from a global pool. Retrieve all of them before it is cleared or disposed.</summary>
/// <param name="createdAction">Runs on a card that was taken while the screen had none to spare.</param>
public abstract class LocalCardPool<TCard>(
    GenericPool<TCard> global, Action<TCard>? createdAction, Action<TCard>? dePoolAction, Action<TCard>? poolAction, int initialCapacity)
    : RetrievableGenericPool<TCard>(global.Get, dePoolAction, poolAction, initialCapacity), IDisposable
    where TCard : CardUiBase
{
    private static readonly Vector3 FarAway = new(0, -10000, -10000);

    private readonly GenericPool<TCard> _global = global;

    /// <summary>Whether a returned card is hidden.</summary>
    public bool DisableOnPool { get; set; } = true;

    /// <summary>Whether a returned card is moved out of sight.</summary>
    public bool MoveOnPool { get; set; }

    /// <summary>Gives the idle cards back to the global pool, but for those that have gone with their screen.</summary>
    public override void Clear()
    {
        while (Count > 0)
        {
            if (GetWithoutActions() is var card && card.IsAlive)
            {
                _global.Pool(card);
            }
        }
    }

    /// <summary>Takes back every card that was handed out, and gives all of them to the global pool. The pool can be used again.</summary>
    public void ReleaseAll()
    {
        RetrieveAll(reverseLoop: false);
        Clear();
    }

    public void Dispose()
    {
        Clear();
        GC.SuppressFinalize(this);
    }

    protected override void OnGet(TCard instance, bool newInstance)
    {
        instance.ResetCard();
        instance.GameObject.Active = true;
        Widget.RenewAll(instance.GameObject);
        base.OnGet(instance, newInstance);
        if (newInstance)
        {
            createdAction?.Invoke(instance);
        }
    }

    protected override void OnPool(TCard pooled)
    {
        if (DisableOnPool)
        {
            pooled.GameObject.Active = false;
        }

        if (MoveOnPool)
        {
            pooled.Transform.Position = FarAway;
        }

        base.OnPool(pooled);
    }
}

/// <summary>The dragon cards of one screen. A returned card loses its listeners.</summary>
public sealed class LocalDragonCardPool(
    Action<DragonCardUI>? createdAction = null, Action<DragonCardUI>? dePoolAction = null, Action<DragonCardUI>? poolAction = null, int initialCapacity = 0)
    : LocalCardPool<DragonCardUI>(ApplicationFacade.GetResource<DragonCardPool>(), createdAction, dePoolAction, poolAction, initialCapacity)
{
    protected override void OnPool(DragonCardUI pooled)
    {
        pooled.EventBus.ClearEvents();
        base.OnPool(pooled);
    }
}

/// <summary>The resource cards of one screen.</summary>
public sealed class LocalResourceCardPool(
    Action<ResourceCardUI>? createdAction = null, Action<ResourceCardUI>? dePoolAction = null, Action<ResourceCardUI>? poolAction = null, int initialCapacity = 0)
    : LocalCardPool<ResourceCardUI>(ApplicationFacade.GetResource<ResourceCardPool>(), createdAction, dePoolAction, poolAction, initialCapacity);

/// <summary>The cards of other rewards of one screen.</summary>
public sealed class LocalMiscCardPool(
    Action<MiscCardUI>? createdAction = null, Action<MiscCardUI>? dePoolAction = null, Action<MiscCardUI>? poolAction = null, int initialCapacity = 0)
    : LocalCardPool<MiscCardUI>(ApplicationFacade.GetResource<MiscCardPool>(), createdAction, dePoolAction, poolAction, initialCapacity);
