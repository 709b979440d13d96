using System.Collections.Concurrent;
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;
using Kelvar.Engine;

namespace Kelvar.LocalServices.Accounts;

/// <summary>
/// Keeps each account in a file of its own. Nobody holds on to an account: it is changed as a whole or not at all, in
/// memory as on disk.
/// </summary>
public sealed class AccountStore
{
    private static readonly JsonSerializerOptions Format = new() { WriteIndented = true, Converters = { new JsonStringEnumConverter() } };

    private readonly Lock _lock = new();
    private readonly string _folder;
    private readonly ConcurrentDictionary<long, byte[]> _accounts = new();
    private readonly ConcurrentDictionary<(CredentialKind Kind, string Name), long> _owners = new();

    public AccountStore(string folder)
    {
        _folder = Directory.CreateDirectory(folder).FullName;
        foreach (var file in Directory.EnumerateFiles(_folder, "*.json"))
        {
            Load(file);
        }
    }

    public Account? Find(long id) => _accounts.TryGetValue(id, out var content) ? Read(content) : null;

    /// <summary>The account to which the name leads. Whether its secret is right, is another question.</summary>
    public Account? FindOwner(CredentialKind kind, string name) => _owners.TryGetValue((kind, name), out var id) ? Find(id) : null;

    public Account Create(Credential credential)
    {
        lock (_lock)
        {
            var account = new Account
            {
                Id = _accounts.Keys.DefaultIfEmpty().Max() + 1,
                Credentials = [credential],
            };
            Save(account);
            return account;
        }
    }

    /// <summary>Changes the account and gives it in its new state. A change that fails leaves everything as it was.</summary>
    public Account Change(long id, Action<Account> change)
    {
        lock (_lock)
        {
            var account = Find(id) ?? throw new KeyNotFoundException($"There is no account {id}.");
            change(account);
            Save(account);
            return account;
        }
    }

    private static Account Read(byte[] content) =>
        JsonSerializer.Deserialize<Account>(content, Format) ?? throw new JsonException("The account is empty.");

    private void Load(string file)
    {
        try
        {
            var content = File.ReadAllBytes(file);
            Keep(Read(content), content);
        }
        catch (Exception error) when (error is JsonException or IOException)
        {
            throw new UserErrorException($"The account file {file} cannot be read: {error.Message} Mend it or move it away.", error);
        }
    }

    private void Save(Account account)
    {
        var content = JsonSerializer.SerializeToUtf8Bytes(account, Format);
        var path = Path.Combine(_folder, string.Create(CultureInfo.InvariantCulture, $"{account.Id}.json"));
        AtomicFile.Write(path, stream => stream.Write(content));
        Keep(account, content);
    }

    private void Keep(Account account, byte[] content)
    {
        _accounts[account.Id] = content;
        foreach (var (lost, _) in _owners.Where(owner => owner.Value == account.Id))
        {
            _owners.TryRemove(lost, out _);
        }

        foreach (var credential in account.Credentials)
        {
            _owners[(credential.Kind, credential.Name)] = account.Id;
        }
    }
}
