/*
 * Shows one log view at a time: entering and the three tab handlers all go through SetViewActive,
 * which pairs tab and view by index, so the lists need the same order and a tab for each view.
 */
using System.Collections;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The windows in which a tester reads the logs of the running battle.</summary>
public sealed partial class BattleLogsView : NavigationView
{
    [Authored] private List<Toggle> _tabs = [];
    [Authored] private List<GameObject> _views = [];

    private int _lastOpened;

    public override bool CacheView => false;

    public override IEnumerator OnEnterView()
    {
        SetViewActive(_lastOpened);
        return End();
    }

    /// <summary>
    /// A tab switched off reopens the last one, so tapping the open tab cannot leave the window
    /// blank.
    /// </summary>
    public void OnStartTab(bool isOn) => SetViewActive(isOn ? 0 : _lastOpened);

    public void OnSummaryTab(bool isOn) => SetViewActive(isOn ? 1 : _lastOpened);

    public void OnCombatTab(bool isOn) => SetViewActive(isOn ? 2 : _lastOpened);

    public void Close() => OnBackOut();

    private void SetViewActive(int view)
    {
        _lastOpened = view;
        for (var i = 0; i < _views.Count; i++)
        {
            _views[i].Active = _tabs[i].IsOn = i == view;
        }
    }
}
