/*
 * Holds the account identifier, and tells both property listeners and the main updater when it is
 * set.
 */
using System.Globalization;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(IAccountInformation))]
[Service(typeof(IAccountInformationUpdater))]
[method: Inject]
public sealed class AccountInformation(IMainAccountInformationUpdater updater)
    : NotifyPropertyChanged, IAccountInformation, IAccountInformationUpdater
{
    public long? Identifier { get; private set; }

    public void Update(long? identifier)
    {
        // Only a repeated number is dropped. Null goes through each time, even when the identifier
        // is null already, and reaches the updater as null.
        if (identifier is not null && identifier == Identifier)
        {
            return;
        }

        Identifier = identifier;
        RaisePropertyChanged(nameof(Identifier));
        updater.Update<Backend.Pirro1>(identifier?.ToString(CultureInfo.InvariantCulture));
    }
}
