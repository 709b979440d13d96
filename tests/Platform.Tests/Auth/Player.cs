/*
 * Plays the person at the device: the callbacks note their question in Questions and, where an
 * answer is due, take it from a property that a test can replace. The note comes before the
 * answer, so it is there even if the answer throws.
 */
using OmbrelNet.Authentication;
using OmbrelNet.Framework;

namespace Kelvar.Platform.Tests.Auth;

/// <summary>Answers the questions of the login at once, and remembers them.</summary>
internal sealed class Player : IBootstrapListener, ICredentialListener
{
    public List<string> Questions { get; } = [];

    public Func<LoginMethodRequiredArgs, LoginService?> ChooseLogin { get; set; } = static args => args.AvailableServices[0];

    public Func<ConflictArgs, ConflictResolution> ChooseInConflict { get; set; } = static args => args.AvailableResolutions[0];

    public CollisionResolution InCollision { get; set; } = CollisionResolution.SwitchAccount;

    /// <summary>
    /// Does nothing unless a test sets it, so an age gate is noted but not answered.
    /// </summary>
    public Action<int> TellAge { get; set; } = static _ => { };

    /// <summary>
    /// LoginTest replaces this with the consent to the terms.
    /// </summary>
    public Action AcceptTerms { get; set; } = static () => { };

    public void OnLoginMethodRequired(LoginMethodRequiredArgs args)
    {
        Questions.Add("login");
        args.SetLoginService(ChooseLogin(args));
    }

    public void OnCoppaServerReset(LegislationState previous) => Questions.Add("age again");

    public void OnCoppaGate(int ageLimit)
    {
        Questions.Add($"over {ageLimit}?");
        TellAge(ageLimit);
    }

    public void OnGdprServerReset(LegislationState previous) => Questions.Add("age again");

    /// <summary>
    /// Both gates share TellAge and the wording, so Questions does not tell which one it was.
    /// </summary>
    public void OnGdprGate(int ageLimit) => OnCoppaGate(ageLimit);

    public void OnTermsOfServiceGate(TermsOfServiceResult result)
    {
        Questions.Add("terms");
        AcceptTerms();
    }

    public void OnConflict(ConflictArgs args)
    {
        // Keeps the order of the offer, for example "conflict: SwitchAccount, Cancel".
        Questions.Add($"conflict: {string.Join(", ", args.AvailableResolutions)}");
        args.Resolve(ChooseInConflict(args));
    }

    public void OnCollision(CollisionArgs args)
    {
        Questions.Add("collision");
        args.Resolve(InCollision);
    }
}
