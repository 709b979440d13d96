/*
 * Shows an opponent and, while the name is empty, polls ArenaModel for it behind a spinner. Setup
 * and OnEnabled both lead to AwaitName, which starts the routine only for an empty name, an id
 * other than 0 and an active object.
 */
using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Somebody's name, trophies and league. A name that isn't known yet is filled in when it comes.</summary>
public sealed partial class ArenaOpponentInfo : Component
{
    private const float SecondsBetweenLooks = 0.5f;

    [Authored] private Label _name;
    [Authored] private Label _trophies;
    [Authored] private ArenaOpponentLeagueInfo _opponentLeagueInfo;
    [Authored] private GameObject _spinner;

    private long _opponentId;
    private Routine? _gamerIdUpdate;

    public void Setup(int trophyCount, int highScore, string opponentName, long opponentId)
    {
        // An older search has to end first, or two routines would poll at once for the new id.
        StopGamerIdUpdate();
        _opponentId = opponentId;
        _name.Text = opponentName;
        _trophies.Text = ArenaUtil.Number(trophyCount);
        ShowLeague(trophyCount, highScore);
        AwaitName();
    }

    public void ShowLeague(int trophyCount, int highScore) =>
        _opponentLeagueInfo.Setup(ArenaDatabase.Get().GetArenaStandingDataForSeason(trophyCount, highScore)?.Standing ?? ArenaStanding.None);

    public void StopGamerIdUpdate()
    {
        _gamerIdUpdate?.Stop();
        _spinner.Active = false;
    }

    /// <summary>
    /// Setup on an inactive object starts no search, so it is made up for here.
    /// </summary>
    protected override void OnEnabled() => AwaitName();

    private void AwaitName()
    {
        if (_name.Text.Length == 0 && _opponentId != 0 && GameObject.ActiveInHierarchy)
        {
            _gamerIdUpdate = StartRoutine(LookForName());
        }
    }

    private IEnumerator LookForName()
    {
        _spinner.Active = true;
        while (_name.Text.Length == 0)
        {
            // Counts real time, so the search goes on while the game's time scale is 0.
            yield return new WaitForSecondsRealtime(SecondsBetweenLooks);
            _name.Text = ArenaModel.GetOpponentName(_opponentId, "", 0, 0);
        }

        _spinner.Active = false;
    }
}
