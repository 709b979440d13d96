using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Tells the player's account from others.</summary>
public static class AccountUtil
{
    public static bool GetIsPlayer(long accountId) => accountId == ApplicationFacade.GetService<IAccountInformation>()!.AccountId();
}
