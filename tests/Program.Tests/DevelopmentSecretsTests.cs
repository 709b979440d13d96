/*
 * Tests how DevelopmentSecrets keeps two values, ForTestUsers and ForServer, by way of a shared
 * folder and a data folder. The tests open it anew through Open before they compare, so a value
 * has to outlive the object that first gave it.
 */
using Kelvar.Desktop.Services;

namespace Kelvar.Program.Tests;

public sealed class DevelopmentSecretsTests : IDisposable
{
    private const string FileName = "development-secrets.json";

    private readonly string _disk = Directory.CreateTempSubdirectory("secrets").FullName;

    public void Dispose() => Directory.Delete(_disk, recursive: true);

    [Theory]
    [InlineData("home", "home")]
    [InlineData("home", "data")]
    public void No_file_can_be_lost_or_damaged_that_locks_the_made_up_users_out(string shared, string data)
    {
        // This has to come before the loop, which needs the folders to exist and the first values
        // to compare with. With "home" twice, the loop spoils the same file two times over.
        var (users, server) = (Open(shared, data).ForTestUsers, Open(shared, data).ForServer);

        foreach (var folder in new[] { shared, data })
        {
            File.Delete(Path.Combine(_disk, folder, FileName));
            Assert.Equal((users, server), (Open(shared, data).ForTestUsers, Open(shared, data).ForServer));

            File.WriteAllText(Path.Combine(_disk, folder, FileName), "{");
            Assert.Equal((users, server), (Open(shared, data).ForTestUsers, Open(shared, data).ForServer));
        }
    }

    [Fact]
    public void A_data_folder_takes_its_users_along_to_a_machine_with_services_of_its_own()
    {
        var users = Open("home", "data").ForTestUsers;
        var server = Open("other home", "other data").ForServer;
        Assert.NotEqual(users, Open("other home", "other data").ForTestUsers);

        // The users come from the data folder and the server's value from the shared one.
        Assert.Equal((users, server), (Open("other home", "data").ForTestUsers, Open("other home", "data").ForServer));
    }

    [Fact]
    public void A_file_that_is_held_is_not_made_anew()
    {
        var users = Open("home", "home").ForTestUsers;
        using (File.Open(Path.Combine(_disk, "home", FileName), FileMode.Open, FileAccess.Read, FileShare.None))
        {
            // Whether this throws is left open; what counts is the value read afterwards.
            Record.Exception(() => Open("home", "home").ForTestUsers);
        }

        Assert.Equal(users, Open("home", "home").ForTestUsers);
    }

    private DevelopmentSecrets Open(string shared, string data) => new(Path.Combine(_disk, shared), Path.Combine(_disk, data));
}
