using System.Runtime.CompilerServices;
using OmbrelNet.Framework.Implementation;

namespace Kelvar.Platform.Tests.GameServer;

/// <summary>What the host of the program would set before the first request.</summary>
internal static class TestSetup
{
    public const string IntegrityText = "abcde";

    [ModuleInitializer]
    internal static void SetIntegrityText() => SfcSerializer.IntegrityText = IntegrityText;
}
