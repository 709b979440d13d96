/*
 * Draws one player's name, tag and picture, and decides which buttons go with them. Either
 * Initialize only stores the parameters, so a Refresh has to follow to draw them; Close drops
 * them, after which Refresh does nothing. The buttons' handlers call back through the same
 * parameters. While the panel is enabled, a completed name change also redraws it.
 */
using Kelvar.Core;
using Kelvar.Engine;
using OmbrelNet.GameServer;
using OmbrelNet.WebServices;

namespace Social.GamerId;

/// <summary>The name and the picture in a profile, with the buttons that change them or report them.</summary>
public sealed partial class GamerIdPlayerProfilePanel : BasePlayerProfilePanel
{
    private readonly BusConnections _whileShown = new();

    [Authored] private GamerIconImage _gamerIcon;
    [Authored] private Label _gamerIdText;
    [Authored] private Label _tagText;
    [Authored] private GameObject _changeGamerIconButton;
    [Authored] private GameObject _changeGamerIdButton;
    [Authored] private GameObject _pendingGamerIdObject;
    [Authored] private GameObject _reportButton;

    private BasePlayerProfileParameters? _parameters;

    /// <summary>
    /// False without parameters, since the missing id equals no account.
    /// </summary>
    private bool IsOwn => _parameters?.PlayerInfo.AccountId == SocialManager.Services.GetAccountId();

    public override void Initialize(PlayerPrivateProfileParameters parameters) => _parameters = parameters;

    public override void Initialize(PublicProfileParameters parameters) => _parameters = parameters;

    public override void Close() => _parameters = null;

    public override void Refresh()
    {
        if (_parameters == null)
        {
            return;
        }

        // The own name comes from GamerIdModel, another player's from the shared record; either
        // may still be missing.
        var info = IsOwn ? SocialManager.Instance.GetModel<GamerIdModel>().GamerInfo : _parameters.PlayerInfo.GamerInfo;
        var gamerId = info?.Alias.Length > 0 ? info.GamerId : Localization.Get("global_guild_coppa_gamerId");
        _gamerIcon.Show(info?.IconId ?? PublicGamerInfo.DefaultIconId, _parameters.OnGetIcon);
        _gamerIdText.Text = PublicGamerInfo.GetAliasFromGamerId(gamerId);
        _tagText.Text = _parameters.HideGamerIdTag ? "" : PublicGamerInfo.GetTagFromGamerId(gamerId);
        // Only a GamerInfo carries this state, so the mark stays off for null and for other kinds
        // of info.
        _pendingGamerIdObject.Active = info is GamerInfo { State: GamerIdState.PendingValidation };
        (_changeGamerIdButton.Active, _changeGamerIconButton.Active) = (IsOwn, _parameters is PlayerPrivateProfileParameters);

        // Children see made-up names, and nobody can be blamed for those.
        _reportButton.Active = !IsOwn && SocialUtil.AreAgeGatesOff && info?.Tag.Length > 0;
    }

    /// <summary>
    /// The own name can also be changed where the own account was opened as a public profile; those
    /// parameters have no such callback, so EditGamerId steps in.
    /// </summary>
    public void OnChangeGamerId() => ((_parameters as PlayerPrivateProfileParameters)?.OnChangeGamerId ?? PlayerProfileController.EditGamerId)();

    /// <summary>
    /// Does nothing for a public profile, where the button is hidden as well.
    /// </summary>
    public void OnChangeGamerIcon() => (_parameters as PlayerPrivateProfileParameters)?.OnChangeGamerIcon();

    public void OnReport() => (_parameters as PublicProfileParameters)?.OnReport();

    protected override void OnEnabled() => _whileShown.Connect(SocialManager.Instance.GetEventBus<GamerIdEventBus>().ChangeCompleted, Refresh);

    protected override void OnDisabled() => _whileShown.Dispose();
}
