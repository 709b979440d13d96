using Kelvar.Core;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The questions that the login and the linking of accounts have for the player.</summary>
public abstract class BackendEventBus : EventBus
{
    public readonly BusEvent<LoginMethodRequiredArgs> LoginMethodRequired = new();
    public readonly BusEvent CoppaGate = new();

    /// <summary>Payload: the age limit.</summary>
    public readonly BusEvent<int> GdprGate = new();
    public readonly BusEvent<TermsOfServiceResult> TermsOfServiceGate = new();
    public readonly BusEvent<ConflictArgs> MultiLoginConflict = new();
    public readonly BusEvent<CollisionArgs> MultiLoginCollision = new();
}

/// <summary>Passes the questions of the client framework on.</summary>
public sealed class OmbrelNetEventBus : BackendEventBus, IBootstrapListener, ICredentialListener
{
    public void OnLoginMethodRequired(LoginMethodRequiredArgs args) => LoginMethodRequired.Invoke(args);

    public void OnCoppaGate(int ageLimit) => CoppaGate.Invoke();

    public void OnGdprGate(int ageLimit) => GdprGate.Invoke(ageLimit);

    public void OnTermsOfServiceGate(TermsOfServiceResult result) => TermsOfServiceGate.Invoke(result);

    public void OnConflict(ConflictArgs args) => MultiLoginConflict.Invoke(args);

    public void OnCollision(CollisionArgs args) => MultiLoginCollision.Invoke(args);

    /// <summary>The gate that follows says enough, as with the other one.</summary>
    public void OnCoppaServerReset(LegislationState previous)
    {
    }

    public void OnGdprServerReset(LegislationState previous)
    {
    }
}
