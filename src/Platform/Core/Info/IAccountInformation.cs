using System.ComponentModel;
using System.Globalization;

namespace OmbrelNet.Framework;

/// <summary>The player's account on the game's servers: none until the first login.</summary>
public interface IAccountInformation : INotifyPropertyChanged
{
    long? Identifier { get; }
}

public interface IAccountInformationUpdater
{
    void Update(long? identifier);
}

public static class AccountInformationExtensions
{
    /// <summary>0 while there is no account.</summary>
    public static long AccountId(this IAccountInformation accountInformation) => accountInformation.Identifier ?? 0;

    public static string IdentifierToString(this IAccountInformation accountInformation) =>
        accountInformation.AccountId().ToString(CultureInfo.InvariantCulture);
}
