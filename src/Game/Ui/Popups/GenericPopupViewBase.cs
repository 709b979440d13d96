using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>
/// A popup that is put together from blocks while it opens. They stand in it in the order in which its handler asks for them, and go
/// back to their pools when it has closed.
/// </summary>
public abstract partial class GenericPopupViewBase : PopupViewBase
{
    private readonly Dictionary<ComponentBlockBase, ComponentBlockBase> _blockInstances = [];

    [Authored] private PopupMotion _motion;

    /// <summary>The blocks in use stand below this.</summary>
    [Authored] private RectTransform _elementRoot;

    private float? _usualWidth;

    /// <summary>Makes room for wide content, until the popup has closed.</summary>
    public void SetWidth(float width)
    {
        _usualWidth ??= _elementRoot.SizeDelta.X;
        _elementRoot.SizeDelta = _elementRoot.SizeDelta with { X = width };
    }

    /// <summary>The view's own block of a template. There is one for each template.</summary>
    protected TBlock GetBlock<TBlock>(TBlock template) where TBlock : ComponentBlockBase
    {
        if (!_blockInstances.TryGetValue(template, out var block))
        {
            block = ApplicationFacade.GetResource<PopupElementPoolRegistry>().GetFromPool(template);
            block.Transform.SetParent(_elementRoot);
            _blockInstances.Add(template, block);
        }

        return (TBlock)block;
    }

    /// <summary>Makes the block's button close the popup. A tap beside it does the same then: whoever looks for the way out tries both.</summary>
    protected void SetupCloseButton(ComponentBlockBase closeBtn)
    {
        var click = closeBtn.GetComponent<Button>()!.Click;
        click.RemoveAllListeners();
        click.AddListener(OnBackOut);
        _motion.SetBesideAction(OnBackOut);
    }

    /// <summary>Once the popup has left the screen, and when it is destroyed.</summary>
    protected virtual void Clear()
    {
    }

    protected void ClearPool()
    {
        // The pools may have gone with the game, before the last popup.
        if (_blockInstances.Count == 0 || !ApplicationFacade.ResourceExist<PopupElementPoolRegistry>())
        {
            return;
        }

        var registry = ApplicationFacade.GetResource<PopupElementPoolRegistry>();
        foreach (var (template, instance) in _blockInstances)
        {
            registry.ReturnToPool(template, instance);
        }

        _blockInstances.Clear();
    }

    protected override void DoSetup(IPopupHandler handler)
    {
        _motion.Rebind(KelvarNavigationModel.IsPopupDisplayed());
        _motion.SetBesideAction(handler.ClosesByTapBeside ? OnBackOut : null);
        if (_usualWidth is { } width)
        {
            SetWidth(width);
        }
    }

    protected override IEnumerator DoEnterView()
    {
        Transform.RebuildLayout();
        yield return _motion.Enter();
        ApplicationFacade.GetEventBus<TutorialsEventBus>().EnterView.Invoke(TutorialView.Popup);
    }

    protected override IEnumerator DoLeaveView()
    {
        yield return _motion.Leave();
        Clear();
    }

    protected override void OnDestroyed() => Clear();
}
