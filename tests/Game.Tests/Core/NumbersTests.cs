/*
 * Writes the same numbers with the built-in format and then with German texts loaded, and checks
 * that unloading them brings the built-in format back.
 */
using System.Text;
using OmbrelNet.Localization;

namespace Kelvar.Game.Tests.Core;

public sealed class NumbersTests
{
    [Fact]
    public void Every_language_writes_numbers_its_own_way()
    {
        // Evaluated anew at each call, so it follows the texts loaded then. Percent takes 0.5 as
        // half a percent, and FormatLong cuts 184,599 to 184.5K where Fill rounds 4.25 to 4.3.
        string[] Write() =>
        [
            Numbers.OutOf(264000, 750000), Numbers.OutOf(160, 250), Numbers.Fill("{0} of {1}, {2:0.0} MB", 1068, "#5751", 4.25m), Numbers.Percent(0.5),
            Numbers.Times(1500), Numbers.Range(3, 9), Numbers.Range(3, 3), StringUtil.FormatLong(184_599, ignoreThousandSymbol: true),
        ];

        Assert.Equal(["264,000 / 750,000", "160/250", "1,068 of #5751, 4.3 MB", "0.5%", "×1,500", "3–9", "3", "184.5K"], Write());

        var german = LocalizationManager.Load(new MemoryStream(Encoding.UTF8.GetBytes(
            """{"global_number_thousands":".","global_number_decimal":",","global_number_percent":"{0} %","global_number_K":"{0} Tsd."}""")));
        Assert.Equal(["264.000 / 750.000", "160/250", "1.068 of #5751, 4,3 MB", "0,5 %", "×1.500", "3–9", "3", "184,5 Tsd."], Write());
        LocalizationManager.Unload(german);
        Assert.Equal("1,068", Numbers.Write(1068));
    }
}
