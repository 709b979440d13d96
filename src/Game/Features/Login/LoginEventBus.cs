/*
 * Carries the signals of login, account linking and the legal gate, so that the popups which raise
 * them need no reference to the code that acts on them. The login popups invoke an event and leave
 * the work to its listeners. In an account conflict, ShowMultiLoginConfirmationPopup goes out with
 * true and the details to ask for the confirmation, or with false and null to take it back, and
 * ResolveConflict carries the decision.
 */
using Kelvar.Core;
using OmbrelNet.Authentication;

namespace Kelvar;

/// <summary>Logging in, linking accounts and the legal gate.</summary>
public sealed class LoginEventBus : EventBus
{
    public readonly BusEvent Login = new();

    /// <summary>Payload: type.</summary>
    public readonly BusEvent<LoginType> SetLoginMethod = new();
    public readonly BusEvent LoginSuccess = new();
    public readonly BusEvent ReconnectionSuccess = new();
    public readonly BusEvent PostLoginSuccess = new();
    public readonly BusEvent CancelLoginMethod = new();
    public readonly BusEvent CoppaStatusChanged = new();
    public readonly BusEvent DatabaseUpdated = new();

    /// <summary>Payload: loginService.</summary>
    public readonly BusEvent<LoginService> AddCredential = new();

    /// <summary>Payload: service, success.</summary>
    public readonly BusEvent<LoginService, bool> CredentialChanged = new();

    /// <summary>Payload: resolution.</summary>
    public readonly BusEvent<ConflictResolution> ResolveConflict = new();

    /// <summary>Payload: resolution.</summary>
    public readonly BusEvent<CollisionResolution> ResolveCollision = new();

    /// <summary>Payload: show, displayInfo.</summary>
    public readonly BusEvent<bool, MultiLoginConfirmationDisplayInfo?> ShowMultiLoginConfirmationPopup = new();
    public readonly BusEvent AcceptLegalGate = new();
    public readonly BusEvent ShowPrivacyPopup = new();
    public readonly BusEvent ShowTermsPopup = new();
    public readonly BusEvent CheckLegalVersion = new();
    /// <summary>
    /// On acceptance the legal gate raises this only if it was opened without an age; otherwise
    /// AgeSelected goes out on CoppaEventBus instead.
    /// </summary>
    public readonly BusEvent LegalVersionChecked = new();

    /// <summary>Payload: selectedAgeRange.</summary>
    public readonly BusEvent<string> AgeGateButtonPressed = new();
}
