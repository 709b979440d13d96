using Kelvar.Engine;

namespace Social.Chat;

/// <summary>Mutes a member of the own guild from his profile, which is the only way to hear him again.</summary>
public sealed partial class ChatPlayerProfilePanel : BasePlayerProfilePanel
{
    [Authored] private GameObject _muteButton;
    [Authored] private GameObject _unmuteButton;

    private PlayerInfo? _player;

    public override void Initialize(PlayerPrivateProfileParameters parameters) => Show(null);

    public override void Initialize(PublicProfileParameters parameters) => Show(parameters.PlayerInfo);

    public override void Refresh()
    {
        var isOffered = DisplayMuteButtons();
        _muteButton.Active = isOffered && !_player!.ChatInfo.IsMuted;
        _unmuteButton.Active = isOffered && _player!.ChatInfo.IsMuted;
    }

    public override void Close() => Show(null);

    public void OnPressed() => SocialManager.Instance.GetEventBus<GuildChatViewEventBus>().ShowMuteView.Invoke(_player!, !_player!.ChatInfo.IsMuted);

    protected override void OnDestroyed() => _player?.ChatInfo.OnChanged -= OnMutedChanged;

    private void Show(PlayerInfo? player)
    {
        _player?.ChatInfo.OnChanged -= OnMutedChanged;
        _player = player;
        _player?.ChatInfo.OnChanged += OnMutedChanged;
        Refresh();
    }

    private void OnMutedChanged(bool isMuted) => Refresh();

    private bool DisplayMuteButtons() => _player != null && SocialUtil.AreAgeGatesOff && _player.AccountId != SocialManager.Services.GetAccountId()
        && SocialManager.Instance.GetModel<GuildModel>().GuildInfo?.GetMember(_player.AccountId) != null;
}
