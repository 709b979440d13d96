using Ombrel.Support;
using OmbrelNet.Authentication;
using OmbrelNet.Authentication.Implementation;
using OmbrelNet.Framework;
using OmbrelNet.Utilities;

namespace Kelvar;

/// <summary>The guest's login, which a developer can make the device forget.</summary>
[Service(typeof(Visitor), 1)]
[method: Inject]
public sealed class GameVisitor(LoginSurroundings surroundings, ILoginServiceVisitor identity, IPreferences preferences, IBuildInformation build)
    : Visitor(surroundings, identity)
{
    /// <summary>Does nothing in a build for players, who would lose their village by it.</summary>
    public void Reset()
    {
        if (build.IsDevelopment)
        {
            preferences.Remove(LoginServiceVisitor.PreferenceKey);
            preferences.SaveToDisk();
        }
    }
}
