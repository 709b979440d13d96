using System.Runtime.CompilerServices;
using Kelvar.Engine;

namespace Kelvar.Tests;

internal static class EnglishMachine
{
    /// <summary>Tests read English texts, whatever language the machine speaks.</summary>
    [ModuleInitializer]
    internal static void SpeakEnglish() => Device.SystemLanguage = "en";
}
