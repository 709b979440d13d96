/*
 * Stores the birth date and progression level that the game reports, leaving either as it was when
 * the request omits it; LoginHandler reads both for its answer, the birth date to work out the age
 * status.
 */
using OmbrelNet.GameServer;

namespace Kelvar.LocalServices.Features;

/// <summary>Notes what the game has found out about its player.</summary>
internal sealed class UserInfoHandler : CommandHandler<UpdateUserInfoRequest, UpdateUserInfoResponse>
{
    protected override UpdateUserInfoResponse Handle(UpdateUserInfoRequest request, Session session)
    {
        session.ChangeAccount(account =>
        {
            account.BirthDate = request.AccountBirthDate is { } date ? DateTimeOffset.FromUnixTimeMilliseconds(date) : account.BirthDate;
            account.ProgressionLevel = request.AccountProgressionLevel ?? account.ProgressionLevel;
        });
        return new UpdateUserInfoResponse();
    }
}
