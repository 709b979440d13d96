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
    private const string InState = "popup_in";
    private const string OutState = "popup_out";
    private const string CloseTrigger = "close";

    private readonly Dictionary<ComponentBlockBase, ComponentBlockBase> _blockInstances = [];

    [Authored] private Animator _animator;
    [Authored] private CanvasGroup _group;

    /// <summary>Dims the popups beneath this one.</summary>
    [Authored] private GameObject _shade;

    /// <summary>The blocks in use stand below this.</summary>
    [Authored] private RectTransform _elementRoot;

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

    /// <summary>Makes the block's button close the popup.</summary>
    protected void SetupCloseButton(ComponentBlockBase closeBtn)
    {
        var click = closeBtn.GetComponent<Button>()!.Click;
        click.RemoveAllListeners();
        click.AddListener(OnBackOut);
    }

    /// <summary>Once the popup has left the screen, and when it is destroyed.</summary>
    protected virtual void Clear()
    {
    }

    protected void ClearPool()
    {
        if (_blockInstances.Count == 0)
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
        _group.CatchesPointer = true;
        _shade.Active = KelvarNavigationModel.IsPopupDisplayed();
        _animator.Timeline.Rebind();
    }

    protected override IEnumerator DoEnterView()
    {
        Transform.RebuildLayout();
        yield return _animator.UntilEnded(InState);
        ApplicationFacade.GetEventBus<TutorialsEventBus>().EnterView.Invoke(TutorialView.Popup);
    }

    /// <summary>What lies behind can be touched while the popup is still on its way out.</summary>
    protected override IEnumerator DoLeaveView()
    {
        _group.CatchesPointer = false;
        _animator.SetTrigger(CloseTrigger);
        yield return _animator.UntilEntered(OutState);
        yield return _animator.UntilEnded(OutState);
        Clear();
    }

    protected override void OnDestroyed() => Clear();
}
