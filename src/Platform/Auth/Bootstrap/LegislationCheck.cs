using System.Collections;
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Utilities;

namespace OmbrelNet.Authentication;

/// <summary>The legal part of the login: age limits before and after it, and the terms.</summary>
[Service(typeof(LegislationCheck))]
[method: Inject]
public sealed class LegislationCheck(
    Coppa coppa, Gdpr gdpr, TermsOfService terms, StatusInfo statusInfo, ILoginPreferences preferences)
{
    private LegislationState _coppaBefore;
    private LegislationState _gdprBefore;

    /// <summary>Asks for the player's age where the law wants to know it, and gives the error when it stayed unknown.</summary>
    public IEnumerator AskAge(IBootstrapListener listener, Action<Exception> fail)
    {
        yield return AskAge(coppa, listener.OnCoppaGate, () => fail(new BootstrapCoppaException("The gate should change the state of the COPPA")));
        yield return AskAge(gdpr, listener.OnGdprGate, () => fail(new BootstrapGdprException("The gate should change the state of the GDPR")));
    }

    public void RememberAge()
    {
        _coppaBefore = coppa.CurrentState;
        _gdprBefore = gdpr.CurrentState;
    }

    /// <summary>The server may know nothing of the player's age: then it counts for another account, or has to be asked again.</summary>
    public void CompareWithServer(IBootstrapListener listener, BaseLoginResponse login, bool hasAccountChanged)
    {
        if (login.AgeStatus != LegislationState.Unknown)
        {
            return;
        }

        if (preferences.GetLastAccountId() != 0 && hasAccountChanged)
        {
            coppa.ResetStateAfterAccountSwitch();
            gdpr.ResetStateAfterAccountSwitch();
            return;
        }

        if (_coppaBefore > LegislationState.Inactive && coppa.RequiresGate())
        {
            listener.OnCoppaServerReset(_coppaBefore);
        }

        if (_gdprBefore > LegislationState.Inactive && gdpr.RequiresGate())
        {
            listener.OnGdprServerReset(_gdprBefore);
        }
    }

    public IEnumerator AskTerms(IBootstrapListener listener, Action<Exception> fail)
    {
        if (terms.Agreed)
        {
            yield break;
        }

        terms.Update(statusInfo.Info?.TosUrl);
        if (terms.Result == TermsOfServiceResult.NeedToShowToS)
        {
            listener.OnTermsOfServiceGate(terms.Result);
            while (!terms.Agreed)
            {
                yield return null;
            }

            if (terms.Result != TermsOfServiceResult.NoNeedToShowTos)
            {
                fail(new BootstrapTermsUnchangedException());
            }
        }
        else if (terms.Result != TermsOfServiceResult.NoNeedToShowTos)
        {
            fail(new BootstrapTermsOnlineOptionException($"Terms are in a wrong state {terms.Result}"));
        }
    }

    /// <summary>One of the two answers is enough for the server, and the stricter one counts.</summary>
    public void Report()
    {
        var decisive = new Legislation[] { coppa, gdpr };
        var one = Array.Find(decisive, static law => law.CurrentState == LegislationState.Underage)
            ?? Array.Find(decisive, static law => law.CurrentState == LegislationState.Overage);
        foreach (var law in decisive)
        {
            law.OnBootstrapSuccess(send: one == null || one == law);
        }
    }

    private IEnumerator AskAge(Legislation law, Action<int> ask, Action fail)
    {
        if (!law.RequiresGate())
        {
            yield break;
        }

        terms.Update(statusInfo.Info?.TosUrl);
        ask(law.ChildLegalAgeLimit);
        while (law.CurrentState == LegislationState.Unknown)
        {
            yield return null;
        }

        if (law.RequiresGate())
        {
            fail();
        }
        else if (law.CurrentState != LegislationState.Inactive)
        {
            // Whoever answers the question has the terms before him too.
            terms.Agree();
        }
    }
}
