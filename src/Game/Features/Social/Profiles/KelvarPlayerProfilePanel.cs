/*
 * Draws a player's level, arena standing and teams, and drives the sections that social features
 * add. Its owner first takes the bindings, has parameters made from them, and passes these to
 * Initialize, which sets up the sections, remembers the player and refreshes everything. Later
 * refreshes come through the bindings, or from the game's update event while the panel is enabled.
 * All figures are read through one model facade, which Refresh points at the shown player's data
 * first. Close forgets the player, and Refresh then returns at once.
 */
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.GameServer;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A player's level, standing in the arena and teams, around the sections of the social features.</summary>
public sealed partial class KelvarPlayerProfilePanel : Component
{
    private readonly BusConnections _whileShown = new();
    private readonly PlayerProfileModelFacade _modelFacade = new();

    [Authored] private List<BasePlayerProfilePanel> _socialPanels = [];
    [Authored] private Label _playerXpText;
    [Authored] private Label _playerLevelText;
    [Authored] private Picture _radialProgressBar;
    [Authored] private Picture _playerLevelImage;
    [Authored] private Sprite _defaultLevelArt;
    [Authored] private Sprite _vipLevelArt;
    [Authored] private GameObject _vip;
    [Authored] private GameObject _arenaUnlocked;
    [Authored] private Label _unlockLevel;
    [Authored] private Label _leagueNameText;
    [Authored] private Label _trophyCountText;
    [Authored] private Label _defenseTeamRating;
    [Authored] private ArenaOpponentLeagueInfo _leagueInfo;
    [Authored] private TeamPanel _teamPanel;

    /// <summary>The own profile has these two.</summary>
    [Authored] private Label? _supportKeyText;

    [Authored] private Label? _versionsText;

    /// <summary>
    /// Null before the first Initialize and after Close, which is what Refresh checks.
    /// </summary>
    private PlayerInfo? _shown;

    public void Initialize(PlayerPrivateProfileParameters parameters)
    {
        // The sections need their parameters before Show, because Show ends in a Refresh that
        // redraws them too.
        _socialPanels.ForEach(panel => panel.Initialize(parameters));
        Show(parameters.PlayerInfo);
    }

    public void Initialize(PublicProfileParameters parameters)
    {
        _socialPanels.ForEach(panel => panel.Initialize(parameters));
        Show(parameters.PlayerInfo);
    }

    public PlayerPrivateProfileBindings GetPrivateBindings() => new(Refresh);

    public PublicProfileBindings GetPublicBindings()
    {
        // One object is handed through all sections, and each may add its own entries to it.
        var bindings = new PublicProfileBindings { Refresh = Refresh };
        _socialPanels.ForEach(panel => panel.FillBindings(bindings));
        return bindings;
    }

    public void Refresh()
    {
        if (_shown == null)
        {
            return;
        }

        _socialPanels.ForEach(static panel => panel.Refresh());
        // Null as long as the record holds no public profile.
        _modelFacade.PublicPlayerModel = _shown.GameInfo as PublicPlayerProfileModel;
        // A level of 0 or less means there is nothing to draw yet; level, arena and teams are then
        // left as they were, while the sections and the two labels are still updated.
        if (_modelFacade.GetCurrentLevel() is var level and > 0)
        {
            RefreshLevel(level);
            RefreshArenaData(level);
            RefreshTeamPanel();
        }

        // Where the label is absent, its text isn't even put together; the same holds for the
        // versions below.
        _supportKeyText?.Text = Localization.Format("global_csc_label", SocialManager.Services.GetCustomerId());
        _versionsText?.Text = Localization.Format("global_version_number", SocialManager.Services.GetGameVersion()) + "   "
            + Localization.Format("global_server_number", ApplicationFacade.GetModel<ApplicationModel>().ServerExtensionVersion);
    }

    public void Close()
    {
        _shown = null;
        _teamPanel.ResetPool();
        _socialPanels.ForEach(static panel => panel.Close());
    }

    protected override void OnEnabled() => _whileShown.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated, Refresh);

    protected override void OnDisabled() => _whileShown.Dispose();

    private void Show(PlayerInfo player)
    {
        _shown = player;
        // Has to be set before the Refresh below, since the choice of team and the lock icons
        // depend on it.
        _teamPanel.IsPlayer = _modelFacade.IsPlayer = player.AccountId == SocialManager.Services.GetAccountId();
        _teamPanel.SetOnClickActions(onSelect: null, OnTeamCardSet, DragonTooltips.Show);
        Refresh();
    }

    private void RefreshLevel(int level)
    {
        var isLast = level >= PlayerModel.GetMaxLevel();
        // There is no level after the last, so its own threshold is read twice and next equals
        // from.
        var (xp, from, next) = (_modelFacade.GetXp(), PlayerModel.GetXpForLevel(level), PlayerModel.GetXpForLevel(isLast ? level : level + 1));
        _vip.Active = _modelFacade.IsVip();
        _playerLevelImage.Art = _vip.Active ? _vipLevelArt : _defaultLevelArt;
        _playerLevelText.Text = Numbers.Write($"{level}");
        _playerXpText.Text = Localization.Format(isLast ? "global_player_last_xp" : "global_player_total_xp", xp, next, level + 1);
        // With thresholds of 100 and 300, 150 XP fill (150 - 100) / (300 - 100) = 0.25 of the
        // ring. On the last level the span is 0, and the ring is simply full, which also avoids a
        // division by zero. The cast keeps the fraction from being cut to a whole number.
        _radialProgressBar.FillAmount = next > from ? (float)(xp - from) / (next - from) : 1;
    }

    private void RefreshArenaData(int playerLevel)
    {
        var (trophies, unlockLevel) = (_modelFacade.GetTrophies(), PlayerModel.GetUnlockLevelForFeature(Feature.Arena));
        // Both are needed: with an unlock level of 10, a level 10 player with 0 trophies has the
        // arena, but one with -1 trophies or at level 9 sees the locked label instead.
        _arenaUnlocked.Active = trophies >= 0 && playerLevel >= unlockLevel;
        _unlockLevel.GameObject.Active = !_arenaUnlocked.Active;
        _unlockLevel.Text = Localization.Format("global_arena_locked", unlockLevel);
        _leagueInfo.Setup(_modelFacade.GetStanding());
        _leagueNameText.Text = ArenaModel.GetStandingLoc(_modelFacade.GetStanding());
        (_trophyCountText.Text, _defenseTeamRating.Text) = (Numbers.Write(trophies), Numbers.Write(_modelFacade.GetDefensivePower()));
    }

    private void RefreshTeamPanel()
    {
        // Must be read before the loop puts teams into the panel.
        var isFirstFilling = _teamPanel.GetTeamsUids().Count == 0;
        foreach (var (index, team) in BattleUtil.GetBattleTeamsFromPlayerTeamData(_modelFacade.GetTeams(), _modelFacade.GetDragons).Index())
        {
            _teamPanel.SetTeamContentData(index, team);
        }

        // Another player's page stays where it was turned to.
        var current = _modelFacade.IsPlayer || isFirstFilling ? _modelFacade.GetCurrentlySelectedTeamIndex() : _teamPanel.SelectedTeamIndex;
        // The own profile goes to the selected team at each refresh, another player's only at the
        // first filling.
        _teamPanel.SetCurrentTeam(current, skipPlayerModelUpdate: true);
        _teamPanel.SetTeamPower(current);
        _teamPanel.SnapToCurrentTeam();
    }

    private void OnTeamCardSet(TeamPanel.ButtonData slot)
    {
        if (slot.DragonData?.PlayerDragon is not { } dragon)
        {
            // An empty slot shows its base and has no dragon to draw or lock.
            slot.Button!.EmptyBase.Show();
            return;
        }

        slot.Button!.ShowOwnedDragon(dragon);
        // Only the player's own dragons are marked, and only those with a breed spot.
        if (_modelFacade.IsPlayer && !string.IsNullOrEmpty(dragon.BreedSpot))
        {
            slot.Button.LockIcon.Show();
        }
    }
}
