using System.Collections;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>How a popup comes and goes. What lies behind it can be touched as soon as it is on its way out.</summary>
public sealed partial class PopupMotion : Component
{
    private const string InState = "popup_in";
    private const string OutState = "popup_out";
    private const string CloseTrigger = "close";

    /// <summary>When the panel has its full size, and what stands on it goes on for a moment.</summary>
    private const float ArrivalSeconds = 0.1f;

    [Authored] private Animator _animator;
    [Authored] private CanvasGroup _group;

    /// <summary>Dims the popups beneath this one.</summary>
    [Authored] private GameObject _shade;

    [Authored] private PopupSurroundings? _beside;

    /// <summary>What a tap beside the popup does; none for one that has to be answered.</summary>
    public void SetBesideAction(Action? leave)
    {
        if (_beside != null)
        {
            _beside.Interactable = leave != null;
            _beside.Click.RemoveAllListeners();
            _beside.Click.AddListener(() => leave?.Invoke());
        }
    }

    /// <summary>Back to the beginning, unseen until it enters: what it shows has still to be put together.</summary>
    public void Rebind(bool liesOverPopup)
    {
        _group.CatchesPointer = true;
        _group.Alpha = 0;
        _shade.Active = liesOverPopup;
        _animator.Enabled = false;
    }

    public IEnumerator Enter()
    {
        _animator.Enabled = true;
        _animator.Timeline.Rebind();
        GameObject.GetComponentsInChildren<Button>().Where(static button => button.PressedArt != null).ToList().ForEach(static button => Spring.Land(button.Transform, ArrivalSeconds));
        yield return _animator.WaitForStateEnd(InState);
    }

    /// <summary>One that was closed before it entered goes at once.</summary>
    public IEnumerator Leave()
    {
        _group.CatchesPointer = false;
        if (!_animator.Enabled)
        {
            yield break;
        }

        _animator.SetTrigger(CloseTrigger);
        yield return _animator.WaitForState(OutState);
        yield return _animator.WaitForStateEnd(OutState);
    }
}
