/*
 * Describes the machine for builds without a platform of their own; system and language are read
 * once, at construction.
 */
using Kelvar.Engine;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(IPlatformInformation))]
public sealed class AgnosticPlatformInformation : IPlatformInformation
{
    public Platform Platform => Platform.Player;

    /// <summary>
    /// Linux is also the answer for any system that is neither Windows nor macOS.
    /// </summary>
    public OperatingSystem OperatingSystem { get; } =
        System.OperatingSystem.IsWindows() ? OperatingSystem.Windows
        : System.OperatingSystem.IsMacOS() ? OperatingSystem.macOS
        : OperatingSystem.Linux;

    public AndroidEnvironment AndroidEnvironment => AndroidEnvironment.None;

    public Language Language { get; } = Device.SystemLanguage.ToLanguage();
}
