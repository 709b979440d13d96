using System.Collections.Concurrent;
using System.Globalization;
using Kelvar.LocalServices.Features;
using Kelvar.LocalServices.Storage;

namespace Kelvar.LocalServices.Accounts;

/// <summary>Keeps each account as a document of its own, and knows to which of them a credential leads.</summary>
public sealed class AccountStore
{
    public const string Shelf = "Accounts";

    private readonly DocumentStore _documents;
    private readonly ConcurrentDictionary<(CredentialKind Kind, string Name), long> _owners = new();

    public AccountStore(DocumentStore documents)
    {
        _documents = documents;
        foreach (var id in Ids)
        {
            NoteCredentials(Find(id)!);
        }
    }

    /// <summary>Works out the account of a neighbour that nothing has changed yet.</summary>
    public Func<long, Account?> MakeUnkept { get; init; } = _ => null;

    /// <summary>Those of real players.</summary>
    public IEnumerable<long> Ids =>
        from name in _documents.NamesOn(Shelf)
        let id = long.TryParse(name.AsSpan(Shelf.Length + 1), CultureInfo.InvariantCulture, out var number) ? number : 0
        where id > 0 && !Neighbourhood.IsNeighbour(id)
        orderby id
        select id;

    /// <summary>For looking only.</summary>
    public Account? Find(long id) => _documents.Read<Account>(NameOf(id)) ?? MakeUnkept(id);

    /// <summary>
    /// The latest time that any player's waits tell of. It lies ahead of the clock when somebody played while the machine's was wrong, and was
    /// left waiting for that time. Cheats may have moved it too, and mean it.
    /// </summary>
    public DateTimeOffset FindLatestMoment()
    {
        var accounts = Ids.Select(id => Find(id)!).ToList();
        return accounts.Exists(account => account.IsCheater)
            ? DateTimeOffset.MinValue
            : DateTimeOffset.FromUnixTimeMilliseconds(accounts.Max(account => account.Player?.FindLatestMoment()) ?? 0);
    }

    /// <summary>The account to which the name leads. Whether its secret is right, is another question.</summary>
    public Account? FindOwner(CredentialKind kind, string name) => _owners.TryGetValue((kind, name), out var id) ? Find(id) : null;

    public Account Create(Credential credential) => _documents.AsAWhole(() =>
    {
        var id = Ids.LastOrDefault() + 1;
        return Open(id, () => new Account { Id = id, Credentials = [credential] });
    });

    /// <summary>Changes the account and gives it in its new state. A change that fails leaves everything as it was.</summary>
    public Account Change(long id, Action<Account> change) => _documents.AsAWhole(() =>
    {
        var account = Open(id, () => MakeUnkept(id) ?? throw new KeyNotFoundException($"There is no account {id}."));
        change(account);
        return account;
    });

    private static string NameOf(long id) => string.Create(CultureInfo.InvariantCulture, $"{Shelf}/{id}");

    private Account Open(long id, Func<Account> make)
    {
        var account = _documents.Open(NameOf(id), make);
        _documents.Afterwards(() => NoteCredentials(account));
        return account;
    }

    private void NoteCredentials(Account account)
    {
        var credentials = account.Credentials.Select(credential => (credential.Kind, credential.Name)).ToHashSet();
        foreach (var (lost, _) in _owners.Where(owner => owner.Value == account.Id && !credentials.Contains(owner.Key)))
        {
            _owners.TryRemove(lost, out _);
        }

        foreach (var credential in credentials)
        {
            _owners[credential] = account.Id;
        }
    }
}
