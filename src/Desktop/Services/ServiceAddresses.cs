/*
 * Writes the addresses as one line of text and reads them back from it. ToString and the pattern
 * in Line describe the same wording, so a change to one needs the same change in the other.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Kelvar.Desktop.Services;

/// <summary>Where the services listen, as their first line says it to people and programs.</summary>
internal sealed partial record ServiceAddresses(int GamePort, string WebRoot)
{
    public override string ToString() => $"Game server 127.0.0.1:{GamePort}, web services {WebRoot}";

    public static bool TryParse(string? line, [NotNullWhen(true)] out ServiceAddresses? addresses)
    {
        // Null is matched as an empty text, which the pattern refuses, so the result is false.
        var match = Line().Match(line ?? "");
        addresses = match.Success
            ? new ServiceAddresses(int.Parse(match.Groups["port"].Value, CultureInfo.InvariantCulture), match.Groups["web"].Value)
            : null;
        return match.Success;
    }

    [GeneratedRegex(@"^Game server 127\.0\.0\.1:(?<port>\d+), web services (?<web>\S+)$")]
    private static partial Regex Line();
}
