using System.Collections;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// A popup that stands above everything else and needs no navigation, because it must work when nothing else does.
/// </summary>
public abstract partial class CorePopup : Component
{
    private static readonly List<CorePopup> OpenOnes = [];

    [Authored] private PopupMotion _motion;

    /// <summary>How many are open: while there is one, the game waits for the player.</summary>
    public static int OpenCount => OpenOnes.Count;

    public static IReadOnlyList<CorePopup> AllOpen => OpenOnes;

    /// <summary>The one that was opened last.</summary>
    public static CorePopup? Topmost => OpenOnes.LastOrDefault();

    public bool IsOpen
    {
        get => OpenOnes.Contains(this);
        private set
        {
            OpenOnes.Remove(this);
            if (value)
            {
                OpenOnes.Add(this);
            }
        }
    }

    private static BlurView? Blur => ApplicationFacade.GetModel<KelvarNavigationModel>().PopupBlur;

    /// <summary>What a tap beside it does; none for one that has to be answered.</summary>
    protected virtual Action? BesideAction => null;

    /// <summary>The back key, while it is the topmost. Most can't be passed over.</summary>
    public virtual void OnBackOut()
    {
    }

    /// <summary>To be called before the popup is filled: blocks reset themselves when they are first active.</summary>
    protected void Open()
    {
        StopAllRoutines();
        GameObject.Active = true;
        Transform.SetAsLastSibling();
        if (!IsOpen)
        {
            IsOpen = true;
            Widget.RenewAll(GameObject);
            _motion.SetBesideAction(BesideAction);
            _motion.Rebind(OpenCount > 1 || KelvarNavigationModel.IsPopupDisplayed());
            StartRoutine(_motion.Enter());
            Blur?.Show(this);
        }
    }

    /// <summary>False when it was closed already.</summary>
    protected bool Close()
    {
        if (!IsOpen)
        {
            return false;
        }

        IsOpen = false;
        Blur?.Hide(this);
        StartRoutine(Leave());
        return true;
    }

    /// <summary>Once nothing of it is seen any more.</summary>
    protected virtual void OnGone() => GameObject.Active = false;

    protected override void OnDestroyed() => IsOpen = false;

    private IEnumerator Leave()
    {
        yield return _motion.Leave();
        OnGone();
    }
}
