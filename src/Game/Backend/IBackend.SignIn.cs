using OmbrelNet.Authentication;
using Zodireru.Toolbox;

namespace Kelvar;

public partial interface IBackend
{
    /// <summary>Goes the whole way to a session that is ready for commands.</summary>
    Promise<LoginResponse, BackendError> Login();

    /// <summary>Links a sign-in to the account, or takes it off when it is linked.</summary>
    Promise<LoginService, BackendError> AddCredential(LoginService service);
}
