using System.Collections;

namespace OmbrelNet.Authentication;

/// <content>The choice of a way to log in, and the login itself.</content>
public sealed partial class Bootstrap
{
    private IEnumerator Login()
    {
        if (_args.LoginMethod is not { IsValid: true })
        {
            _args.LoginMethod = _credentialManager.GetPrimaryMethod() is { } primary ? _credentialManager.GetLoginMethod(primary) : null;
        }

        var hasLoggedIn = false;
        if (_args.LoginMethod == null)
        {
            yield return LogInAutomatically();
            hasLoggedIn = _args.LoginMethod != null;
        }

        if (_args.LoginMethod == null)
        {
            CurrentProcess = "Login method selection";
            Listener.OnLoginMethodRequired(new LoginMethodRequiredArgs(this, _credentialManager.GetAvailableLoginMethods()));
            yield return WaitForLoginMethod();
            CurrentProcess = "Login";
        }

        if (Continue && !hasLoggedIn)
        {
            var method = _args.LoginMethod!;
            yield return method.LoginTask.Run(_args.ThirdPartyIdentifierProvider, _args.AV2SessionId);
            yield return FallBack(method);
        }

        if (Continue)
        {
            TakeOver(_args.LoginMethod!);
        }
    }

    /// <summary>
    /// When it fails, the player chooses another way. Where there is none, he has to know of the failure, and the next start
    /// may try again.
    /// </summary>
    private IEnumerator LogInAutomatically()
    {
        if (_credentialManager.GetAutoLoginMethod() is not { } automatic)
        {
            yield break;
        }

        yield return automatic.LoginTask.Run(_args.ThirdPartyIdentifierProvider, _args.AV2SessionId);
        var isOnlyWay = _credentialManager.GetAvailableLoginMethods().Count == 1;
        if (automatic.LoginTask.Continue || isOnlyWay)
        {
            _args.LoginMethod = automatic;
        }

        if (automatic.LoginTask.Continue)
        {
            // Before the attempt is noted: a program that died between the two would no longer know its way in.
            _credentialManager.SetPrimaryMethod(automatic.Identifier);
        }

        if (automatic.LoginTask.Continue || !isOnlyWay)
        {
            _credentialManager.SetAutoLoginAttempted(automatic.Identifier);
        }
    }

    private IEnumerator WaitForLoginMethod()
    {
        while (Continue && _args.LoginMethod == null)
        {
            yield return null;
        }

        if (!Continue)
        {
            yield break;
        }

        if (!_args.LoginMethod!.IsValid)
        {
            Error = new BootstrapLoginMethodException("Please check that your login method is valid before using it");
        }
        else if (_credentialManager.GetLoginMethod(_args.LoginMethod.Identifier) == null)
        {
            Error = new BootstrapLoginMethodException("Please register your login method");
        }
    }

    /// <summary>A way that doesn't even get to the login is given up for the next one that leads to the account.</summary>
    private IEnumerator FallBack(LoginService failed)
    {
        if (!Continue || failed.LoginTask.Continue || failed.LoginTask.Retriable)
        {
            yield break;
        }

        if (_credentialManager.GetSecondaryMethods().Count == 0)
        {
            _credentialManager.ClearPrimaryMethodAndSecondaryCredentials();
            yield break;
        }

        _credentialManager.RemoveCredential(failed.Identifier);
        if (_credentialManager.GetLoginMethod(_credentialManager.GetPrimaryMethod()) is { } next)
        {
            _args.LoginMethod = next;
            yield return next.LoginTask.Run(_args.ThirdPartyIdentifierProvider, _args.AV2SessionId);
        }
    }

    private void TakeOver(LoginService method)
    {
        CopyTaskState(method.LoginTask);
        if (!Continue || method.LoginTask.LastResponse is not { } response)
        {
            return;
        }

        _credentialManager.SetPrimaryMethod(method.Identifier);
        HasAccountChanged = GetLastAccountId() != response.AccountId;
        HasDeviceChanged = response.LastDeviceUid != _device.DeviceUid;
    }
}
