/*
 * Offers either mute or unmute on the public profile of a fellow guild member. The public
 * Initialize keeps the parameters that the buttons call; the private one and Close drop them, so
 * that presses do nothing. Refresh and the ShowMute binding make the same choice from the player's
 * current mute state.
 */
using Kelvar.Engine;

namespace Social.Chat;

/// <summary>Mutes a member of the own guild from his profile, which is the only way to hear him again.</summary>
public sealed partial class ChatPlayerProfilePanel : BasePlayerProfilePanel
{
    [Authored] private GameObject _muteButton;
    [Authored] private GameObject _unmuteButton;

    private PublicProfileParameters? _parameters;

    public override void Initialize(PlayerPrivateProfileParameters parameters) => _parameters = null;

    public override void Initialize(PublicProfileParameters parameters) => _parameters = parameters;

    public override void FillBindings(PublicProfileBindings bindings) => bindings.ShowMute = ShowMute;

    public override void Refresh() => ShowMute(true);

    public override void Close() => _parameters = null;

    public void OnMute() => _parameters?.OnMute();

    public void OnUnmute() => _parameters?.OnUnmute();

    private void ShowMute(bool visible)
    {
        // A null player hides both buttons, whether hiding was asked for or no public profile is
        // set.
        var player = visible ? _parameters?.PlayerInfo : null;
        var isOffered = player != null && DisplayMuteButtons(player);
        _muteButton.Active = isOffered && !player!.ChatInfo.IsMuted;
        _unmuteButton.Active = isOffered && player!.ChatInfo.IsMuted;
    }

    /// <summary>
    /// Without a guild the member lookup gives null, so nothing is offered.
    /// </summary>
    private static bool DisplayMuteButtons(PlayerInfo player) => SocialUtil.AreAgeGatesOff && player.AccountId != SocialManager.Services.GetAccountId()
        && SocialManager.Instance.GetModel<GuildModel>().GuildInfo?.GetMember(player.AccountId) != null;
}
