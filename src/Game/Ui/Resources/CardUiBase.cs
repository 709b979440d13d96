using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A card: what stands for one thing in lists of rewards, teams and offers.</summary>
public abstract partial class CardUiBase : Component
{
    /// <summary>The marks that it has borrowed, by their templates.</summary>
    private readonly Dictionary<ComponentBlockBase, ComponentBlockBase> _blocks = [];

    [Authored] private ImageComponentBlock? _freeDraftBoxBanner;

    /// <summary>Where a banner such as "new" is put.</summary>
    [Authored]
    public RectTransform? NewBannerRoot { get; set; }

    public virtual ImageComponentBlock? FreeDraftBoxBanner => _freeDraftBoxBanner;

    /// <summary>Takes all colours and marks back, so that none of them shows at its next use.</summary>
    public abstract void ResetCard();

    /// <summary>Puts the card in the middle of an anchor, whose scale it takes.</summary>
    public void PlaceUnder(Transform anchor)
    {
        Transform.SetParent(anchor);
        Transform.PinTo(new(0.5f));
        Transform.ResetLocal();
        Transform.AnchoredPosition = default;
    }

    /// <summary>Shows whether the card was won already.</summary>
    public virtual void SetEarnedColors(bool earned, bool isTopReward)
    {
    }

    public virtual void SetTopCardGlowActive(bool active)
    {
    }

    /// <summary>The card's own block of a template, which is borrowed when it is first asked for.</summary>
    protected TBlock GetBlock<TBlock>(TBlock template, Transform root) where TBlock : ComponentBlockBase
    {
        if (!_blocks.TryGetValue(template, out var block))
        {
            _blocks[template] = block = ApplicationFacade.GetResource<PopupElementPoolRegistry>().GetFromPool(template);
            block.Transform.SetParent(root);
        }

        return (TBlock)block;
    }

    protected bool IsBlockShown(ComponentBlockBase template) => _blocks.GetValueOrDefault(template)?.GameObject.ActiveInHierarchy == true;

    protected void ReturnBlocks()
    {
        // The pools may have gone with the game, before the last card.
        if (_blocks.Count > 0 && ApplicationFacade.ResourceExist<PopupElementPoolRegistry>())
        {
            foreach (var (template, block) in _blocks)
            {
                ApplicationFacade.GetResource<PopupElementPoolRegistry>().ReturnToPool(template, block);
            }
        }

        _blocks.Clear();
    }
}
