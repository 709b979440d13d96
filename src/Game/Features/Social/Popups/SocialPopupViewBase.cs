using System.Collections;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>A popup whose blocks stand in its template. Each showing begins with all of them hidden and reset.</summary>
public abstract partial class SocialPopupViewBase : PopupViewBase
{
    [Authored] private PopupMotion _motion;

    /// <summary>Are reset with the others, but stay in sight.</summary>
    [Authored] private List<ComponentBlockBase> _autoInitializedFields = [];

    protected virtual ComponentBlockBase[] GetBlocks() => [];

    /// <summary>Shows what is the same every time.</summary>
    protected virtual void Init()
    {
    }

    protected override void OnCreated() => ResetState();

    protected override void DoSetup(IPopupHandler handler) => _motion.Rebind(KelvarNavigationModel.IsPopupDisplayed());

    protected override IEnumerator DoEnterView()
    {
        Init();
        Transform.RebuildLayout();
        yield return _motion.Enter();
    }

    protected override IEnumerator DoLeaveView()
    {
        yield return _motion.Leave();
        ResetState();
    }

    private void ResetState()
    {
        Array.ForEach(GetBlocks(), static block => block.HideAndReset());
        _autoInitializedFields.ForEach(static block => block.ResetState());
    }
}
