using Kelvar.Engine;

namespace Social;

public sealed record UnguildedPlayerEntryData(PlayerJoinRequestInfo Request, Action<PlayerInfo> OnAccept, Action<PlayerInfo> OnReject, Action<long, Action<Sprite>> OnGetIcon);

/// <summary>Those who have asked to join the guild that the player leads.</summary>
public sealed class UnguildedPlayerGroupPanel : ScrollableGroupPanel<UnguildedPlayerEntryPanel, UnguildedPlayerEntryData>;

/// <summary>One applicant. The row slides away to the side of the answer, which is given when it is gone.</summary>
public sealed partial class UnguildedPlayerEntryPanel : ScrollableEntryPanel<UnguildedPlayerEntryData>, IAnimationListener
{
    private const string Accept = "Accept";
    private const string Refuse = "Refuse";

    [Authored] private Label _alias;
    [Authored] private Label _tag;
    [Authored] private Label _expiration;
    [Authored] private GamerIconImage _gamerIcon;

    [Authored, AnimationNeeds(States = [Accept, Refuse], Events = ["OnAccept", "OnReject"])]
    private AnimationPlayer _animation;

    private Action<PlayerInfo>? _answer;

    public override void Init(UnguildedPlayerEntryData data, int index, Action callback)
    {
        base.Init(data, index, callback);
        _animation.Rewind(Accept);
        _expiration.Text = GuildEntryPanel.ExpirationDateToHoursString(data.Request.ExpirationDateInMillis);
        data.Request.PlayerInfo.OnChanged += Refresh;
        Refresh();
    }

    /// <summary>An answer isn't lost when the list is filled anew while the row slides.</summary>
    public override void ResetPanel()
    {
        Data?.Request.PlayerInfo.OnChanged -= Refresh;
        GiveAnswer();
    }

    public void OnAccept() => Leave(Accept, Data.OnAccept);

    public void OnReject() => Leave(Refuse, Data.OnReject);

    void IAnimationListener.OnAnimationEvent(AnimationEvent reached) => GiveAnswer();

    private void Leave(string clip, Action<PlayerInfo> answer)
    {
        if (_answer == null)
        {
            _answer = answer;
            _animation.Play(clip);
        }
    }

    private void GiveAnswer()
    {
        (var answer, _answer) = (_answer, null);
        answer?.Invoke(Data.Request.PlayerInfo);
    }

    private void Refresh()
    {
        var name = Data.Request.PlayerInfo.GamerInfo;
        (_alias.Text, _tag.Text) = (name?.Alias ?? "", name?.Tag ?? "");
        _gamerIcon.Show(name?.IconId ?? PublicGamerInfo.DefaultIconId, Data.OnGetIcon);
    }
}
