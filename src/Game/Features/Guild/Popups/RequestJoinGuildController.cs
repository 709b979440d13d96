using OmbrelNet.GameServer;
using OmbrelNet.WebServices;
using ApplyCode = OmbrelNet.WebServices.JoinGuildResponse.FailureReasonCode;
using JoinCode = OmbrelNet.WebServices.QuitJoinGuildResponse.FailureReasonCode;

namespace Social;

public sealed record RequestJoinGuildBindings(Action<bool> EnableSpinner, Action Close);

/// <param name="IsOpen">Whether the guild lets everybody in at once.</param>
public sealed record RequestJoinGuildParameters(bool IsOpen, Action OnCancel, Action OnConfirm);

/// <summary>Asks whether the player means to join a guild, and then joins an open one or applies to a closed one.</summary>
public sealed class RequestJoinGuildController : GuildController
{
    private RequestJoinGuildBindings? _latest;

    public RequestJoinGuildController(SocialManager socialManager) : base(socialManager)
    {
        Connections.Connect(Views.ShowRequestJoinView, OnOpenView);
        Model.OnNewGuild += CloseOnceGuilded;
    }

    private void OnOpenView(PublicGuildInfo guild) => Manager.Navigation.ShowRequestJoinGuildView(bindings =>
    {
        _latest = bindings;
        return new(guild.Type == GuildType.Open, bindings.Close, () => OnConfirm(guild, bindings));
    });

    /// <summary>Another guild may let him in meanwhile. The question would seem to be about that one, and its yes take him out of it.</summary>
    private void CloseOnceGuilded()
    {
        if (Model.IsGuilded)
        {
            _latest?.Close();
        }
    }

    private void OnConfirm(PublicGuildInfo guild, RequestJoinGuildBindings bindings)
    {
        bindings.EnableSpinner(true);
        Manager.RequestJoinGuild(guild, OnApplied, OnJoined);

        void OnApplied(ApplyCode? code) => Conclude(code switch
        {
            ApplyCode.None => OnSuccess,
            ApplyCode.AlreadyInGuild or ApplyCode.RequestAlreadyExists => Manager.ShowRefreshPopup,
            _ => null,
        });

        // A player who is in a guild that couldn't be read can have it read again. He has asked nobody for leave.
        void OnJoined(JoinCode? code) => Conclude(code switch
        {
            JoinCode.None when !Model.IsGuilded => Manager.ShowRefreshPopup,
            JoinCode.None => OnSuccess,
            JoinCode.IsGuildMaster or JoinCode.GuildNotFound or JoinCode.GuildIsFull => Manager.ShowRefreshPopup,
            JoinCode.JoinLimit => () => Manager.Navigation.ShowError(GuildErrorType.JoinLimitReached),
            _ => null,
        });

        // Where nothing follows the popup, it stays for another try.
        void Conclude(Action? afterwards)
        {
            bindings.EnableSpinner(false);
            if (afterwards == null)
            {
                Manager.Navigation.ShowError(GuildErrorType.Default);
                return;
            }

            bindings.Close();
            afterwards();
        }
    }

    private void OnSuccess()
    {
        if (Model.IsGuilded)
        {
            Events.GuildJoined.Invoke();
        }
        else
        {
            Manager.Navigation.ShowRequestJoinGuildSuccessView();
        }
    }
}
