using System.Numerics;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The resource cards of one screen, borrowed from the global pool. Retrieve all of them before it is cleared or disposed.</summary>
/// <param name="createdAction">Runs on a card that was taken while the screen had none to spare.</param>
public sealed class LocalResourceCardPool(
    Action<ResourceCardUI>? createdAction, Action<ResourceCardUI>? dePoolAction, Action<ResourceCardUI>? poolAction, int initialCapacity)
    : RetrievableGenericPool<ResourceCardUI>(ApplicationFacade.GetResource<ResourceCardPool>().Get, dePoolAction, poolAction, initialCapacity), IDisposable
{
    private static readonly Vector3 FarAway = new(0, -10000, -10000);

    private readonly ResourceCardPool _global = ApplicationFacade.GetResource<ResourceCardPool>();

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

    public void Dispose() => Clear();

    protected override void OnGet(ResourceCardUI instance, bool newInstance)
    {
        instance.ResetCard();
        instance.GameObject.Active = true;
        base.OnGet(instance, newInstance);
        if (newInstance)
        {
            createdAction?.Invoke(instance);
        }
    }

    protected override void OnPool(ResourceCardUI pooled)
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
