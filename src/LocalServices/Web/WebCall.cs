using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using OmbrelNet.Framework;

namespace Kelvar.LocalServices.Web;

/// <summary>A command of a player who has proved who he is, with what its address or its body holds.</summary>
internal sealed record WebCall(Account Player, IReadOnlyDictionary<string, string> Parameters, JsonObject? Body)
{
    public T ReadBody<T>() => Body.Deserialize<T>(JsonDefaults.Options) ?? throw new WebRefusal("The command needs a body.");

    public string[] ReadList(string name) => Parameters.GetValueOrDefault(name, "").Split(',', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Those of the named accounts that exist.</summary>
    public IEnumerable<Account> FindAccounts(string name, AccountStore accounts) =>
        ReadList(name).Select(id => long.TryParse(id, CultureInfo.InvariantCulture, out var number) ? accounts.Find(number) : null).OfType<Account>();
}

/// <summary>A command is understood and not carried out. The player's program gets the text as the service's error.</summary>
internal sealed class WebRefusal(string message) : Exception(message);
