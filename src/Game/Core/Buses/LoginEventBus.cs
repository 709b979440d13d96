/*
 * Connects the steps of login, account linking and the legal gate through events, so that the
 * sender needs no reference to the listener. Only AgeGateButtonPressed carries data; after any
 * other signal a listener has to read the current state elsewhere.
 */
using Kelvar.Core;

namespace Kelvar;

/// <summary>Logging in, linking accounts and the legal gate.</summary>
public sealed class LoginEventBus : EventBus
{
    public readonly BusEvent Login = new();
    public readonly BusEvent LoginSuccess = new();
    public readonly BusEvent ReconnectionSuccess = new();
    public readonly BusEvent PostLoginSuccess = new();
    public readonly BusEvent CancelLoginMethod = new();
    public readonly BusEvent CoppaStatusChanged = new();
    public readonly BusEvent DatabaseUpdated = new();
    public readonly BusEvent AcceptLegalGate = new();
    public readonly BusEvent ShowPrivacyPopup = new();
    public readonly BusEvent ShowTermsPopup = new();
    public readonly BusEvent CheckLegalVersion = new();
    public readonly BusEvent LegalVersionChecked = new();

    /// <summary>Payload: selectedAgeRange.</summary>
    public readonly BusEvent<string> AgeGateButtonPressed = new();
}
