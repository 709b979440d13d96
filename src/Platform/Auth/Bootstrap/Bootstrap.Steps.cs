using System.Collections;
using Ombrel.Tasks;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Utilities;
using Task = OmbrelNet.Utilities.Task;

namespace OmbrelNet.Authentication;

/// <content>The steps, each of which ends the run when it leaves an error behind.</content>
public sealed partial class Bootstrap
{
    private IBootstrapListener Listener => _args.Listener!;

    protected override IEnumerator RunImpl()
    {
        if (Continue && !HardwareProfiler.DoesHaveEnoughSpace())
        {
            Error = new PreferencesInsufficientSpaceException();
        }

        var steps = new (string Name, Func<IEnumerator> Run)[]
        {
            ("PreLogin", PreLogin),
            ("PreLoginLegislation", PreLegislationCheck),
            ("TermsOfService", () => _legislation.AskTerms(Listener, SetFailure)),

            // Where it fails, only its own login does.
            ("InitFacebook", () => _facebook.InitializeAsync().Enumerator()),
            ("Login", Login),
            ("Token", WaitForToken),
            ("RequestManagerInitialization", PrepareWebServices),
            ("PostLoginLegislation", PostLegislationCheck),
            ("GetCredentials", GetCredentials),
            ("SecondaryCredentials", _credentialManager.LogSecondaryCredentials),
            ("PostLogin", () => RunTask(_postLoginSequence)),
        };
        foreach (var (name, run) in steps)
        {
            if (!Continue || DidLastPreferencesSaveFail())
            {
                yield break;
            }

            CurrentProcess = name;
            yield return run();
        }

        Succeed();
    }

    private void Succeed()
    {
        if (!Continue || _args.LoginMethod?.LoginTask.LastResponse is not { } response)
        {
            return;
        }

        _preferences.SaveLastAccountId(response.AccountId);
        if (!DidLastPreferencesSaveFail())
        {
            OnPostLoginEvent?.Invoke(this, EventArgs.Empty);
        }
    }

    private IEnumerator RunTask(Task task)
    {
        yield return task.Run();
        CopyTaskState(task);
    }

    private IEnumerator PreLogin()
    {
        yield return RunTask(_status);
        if (Continue && Manifest != null)
        {
            yield return RunTask(Manifest);
        }
    }

    private IEnumerator PreLegislationCheck()
    {
        yield return _legislation.AskAge(Listener, SetFailure);
        _legislation.RememberAge();
    }

    private IEnumerator WaitForToken()
    {
        var result = new TaskResult<TokenResult>();
        yield return new TaskEnumerator<TokenResult>(_tokenController.WaitForTokenAsync(), result);
        if (result.Error != null)
        {
            SetFailure(result.Error is OperationCanceledException ? new TaskTimeoutException(typeof(ISfcTokenController), result.Error) : result.Error);
        }
        else if (result.Result.ThirdPartyBumped)
        {
            SetFailure(new DisconnectionThirdPartyException(_args.LoginMethod?.Identifier));
        }
    }

    private IEnumerator PrepareWebServices()
    {
        if (HasAccountChanged || HasDeviceChanged)
        {
            _cacheLibrary.Purge(CachePurge.Disk);
        }

        var result = new TaskResult();
        yield return new TaskEnumerator(InitializeDispatcher(), result);
        if (result.Error is { } error)
        {
            SetFailure(error is OperationCanceledException ? new TaskCanceledException("The request manager registration was canceled.") : error);
        }
    }

    private async System.Threading.Tasks.Task InitializeDispatcher()
    {
        await _dispatcherUpdater.InitializeWithRequestManagerPoolAsync(_reflector);
        await _dispatcherUpdater.InitializeSubscriberAsync();
    }

    private IEnumerator PostLegislationCheck()
    {
        _legislation.CompareWithServer(Listener, _args.LoginMethod!.LoginTask.LastResponse!, HasAccountChanged);
        yield return _legislation.AskAge(Listener, SetFailure);
    }

    private IEnumerator GetCredentials()
    {
        yield return _credentialManager.GetCredentials();
        var request = _credentialManager.LastGetCredentials!;
        if (request.IsCancelled)
        {
            SetFailure(new TaskCanceledException("The get credentials request was canceled."));
        }
        else if (request.IsError)
        {
            SetFailure(request.Error!);
        }
        else if (request.Response == null)
        {
            SetFailure(new RequestException(request, "The server did not tell the account's credentials."));
        }
    }

    private bool DidLastPreferencesSaveFail()
    {
        if (_preferences.LastSaveError is { } error)
        {
            SetFailure(error);
        }

        return IsError;
    }

    /// <summary>The first failure is the one that explains the others.</summary>
    private void SetFailure(Exception error)
    {
        if (!IsError)
        {
            Error = error;
        }
    }
}
