/*
 * Opens a game-server session from a prepared login request. The factory holds the shared services
 * and makes one opener per request. OpenAsync sets the clock, sends the login, and then passes the
 * response to the account, the session information and the protocol. Failures surface as
 * exceptions, so a caller may take a normal return as the end of the login step.
 */
using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.GameServer
{
    /// <summary>The login of one session.</summary>
    public interface ISessionOpener
    {
        Task OpenAsync();
    }

    public interface ISessionOpenerFactory
    {
        ISessionOpener Create<T>(BaseLoginRequest<T> request)
            where T : BaseLoginResponse;
    }
}

namespace OmbrelNet.GameServer.Implementation
{
    [Service(typeof(ISessionOpenerFactory))]
    [method: Inject]
    public sealed class SessionOpenerFactory(
        IAccountInformationUpdater account,
        INetworkTimeManager networkTime,
        ISessionInformationUpdater session,
        ISfcProtocolDecorator protocol,
        ISfcRequestManager requestManager) : ISessionOpenerFactory
    {
        public ISessionOpener Create<T>(BaseLoginRequest<T> request)
            where T : BaseLoginResponse => new SessionOpener<T>(account, networkTime, session, protocol, requestManager, request);
    }

    /// <summary>Sets the clock, logs in and hands what the server tells to those who keep it.</summary>
    internal sealed class SessionOpener<T>(
        IAccountInformationUpdater account,
        INetworkTimeManager networkTime,
        ISessionInformationUpdater session,
        ISfcProtocolDecorator protocol,
        ISfcRequestManager requestManager,
        BaseLoginRequest<T> request) : ISessionOpener
        where T : BaseLoginResponse
    {
        public async Task OpenAsync()
        {
            await networkTime.InitializeAsync();
            // Checked after the clock query because that may take a round trip, during which the
            // caller can give up.
            if (request.IsCancelled)
            {
                throw new OperationCanceledException("The login was given up before it was sent.");
            }

            // No response at all is an error of its own, so the code below can rely on one being
            // there.
            var response = await requestManager.SendAsync<T>(request) ?? throw new LoginInternalException("The login was not answered.");
            // Both cases throw before any update, so account, session and salt keep their former
            // values.
            switch (response.Result)
            {
                case LoginResult.CredentialError:
                    throw new LoginInternalException("The user credentials are invalid.");
                case LoginResult.Banned:
                    throw response.ToBan();
            }

            account.Update(response.AccountId);
            session.Update(new UpdateSessionInformation
            {
                NewAccount = response.NewAccount,
                Time = response.Time,
                LastLoginDate = response.LastLoginDate,
                Salt = response.Salt,
                CustomerId = response.CustomerId,
                OnlineOptionsVersion = response.OnlineOptionsVersion,
                AgeStatus = response.AgeStatus,
                ProgressionLevel = response.ProgressionLevel,
                TotalSpent = response.TotalSpent,
                LastDeviceUid = response.LastDeviceUid,
                SessionCount = response.SessionCount,
                SessionId = response.SessionId,
            });
            // Later messages are signed with this salt, so it is set only after the login itself
            // has been sent and answered.
            protocol.SetSalt(response.Salt);
        }
    }
}
