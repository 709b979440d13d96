/*
 * Spoils the saved files while the game is closed, starts it again and checks what the player gets
 * back. Tourist plays the visits, and its Restart runs the given action between closing and
 * opening. Files ending in SpareCopy.Extension are the spare copies, from which a damaged file is
 * to be restored. The last test covers the opposite case, a folder that cannot be written at all,
 * where the start has to be refused.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.LocalServices;

namespace Kelvar.Game.Tests.Core;

/// <summary>No file of the data folder costs the player the village.</summary>
public sealed class DamagedDataTests : IDisposable
{
    /// <summary>
    /// An odd amount, so that a player who comes back with it is not mistaken for a fresh one.
    /// </summary>
    private const int Runes = 4321;

    private readonly Tourist _tourist = new("beginner");

    public enum Damage
    {
        Emptied,
        Halved,
        Overwritten,
        Deleted,
    }

    public void Dispose() => _tourist.Dispose();

    /// <summary>All files at once, and then all their spare copies: whatever one file alone could do is among it.</summary>
    [Theory]
    [InlineData(Damage.Emptied)]
    [InlineData(Damage.Halved)]
    [InlineData(Damage.Overwritten)]
    [InlineData(Damage.Deleted)]
    public void The_same_player_comes_back_when_every_file_is(Damage damage)
    {
        _tourist.Arrive();
        _tourist.Change(player => player.Wallet[ResourceType.Rune] = Runes);
        var disk = Device.PersistentDataPath;

        // First the files themselves are spoiled, then their copies, then the files again. The
        // third round passes only if the copies lost in the second have been written anew.
        foreach (var spares in (bool[])[false, true, false])
        {
            _tourist.Restart(whileClosed: () =>
            {
                var files = Directory.GetFiles(disk, "*", SearchOption.AllDirectories).Where(file => file.EndsWith(SpareCopy.Extension) == spares).ToList();
                // Makes sure that account files are among those spoiled; with an empty selection
                // the test would pass without testing anything.
                Assert.Contains(files, file => file.Contains("Accounts"));
                files.ForEach(file => Spoil(file, damage));
            });
            Assert.Equal(Runes, Tourist.Player.GetResourceAmount(ResourceType.Rune));
        }
    }

    [Fact]
    public void A_sign_in_that_is_lost_with_its_copy_is_told_of()
    {
        _tourist.Arrive();
        var disk = Device.PersistentDataPath;
        // The list is static, so entries from before the restart are dropped first.
        SpareCopy.Lost.Clear();

        // The pattern matches the file and its spare copy, so nothing is left to restore the
        // sign-in from.
        _tourist.Restart(whileClosed: () => Array.ForEach(Directory.GetFiles(disk, "Preferences.json*"), file => Spoil(file, Damage.Halved)));

        Assert.Contains(SpareCopy.Lost, file => file.EndsWith("Preferences.json"));
        // Only the sign-in is lost; the account and its player still exist in the world.
        Assert.NotNull(_tourist.World.Accounts.Find(1)!.Player);
    }

    [Fact]
    public async Task A_folder_that_takes_no_files_is_named_before_anything_is_played()
    {
        var folder = Path.Combine(Device.PersistentDataPath, "read-only");
        // Throws at the point where AtomicFile reports a change, which imitates a folder without
        // write permission on each system. The hook is static, so the finally block must reset it
        // or later tests could not save.
        AtomicFile.Changed = () => throw new UnauthorizedAccessException();
        try
        {
            var refusal = await Assert.ThrowsAsync<UserErrorException>(() => ServiceHost.StartAsync(folder, TimeProvider.System, new Random(1), "abcde", 0, 0));
            Assert.StartsWith($"Nothing can be saved in {folder}", refusal.Message);
        }
        finally
        {
            AtomicFile.Changed = null;
        }
    }

    private static void Spoil(string file, Damage damage)
    {
        var content = File.ReadAllBytes(file);
        if (damage == Damage.Deleted)
        {
            File.Delete(file);
            return;
        }

        // Halved keeps the first half, rounded down, so 5 of 11 bytes. Overwritten keeps the
        // length but replaces each byte. Emptied falls to the last case.
        File.WriteAllBytes(file, damage switch
        {
            Damage.Halved => content[..(content.Length / 2)],
            Damage.Overwritten => [.. content.Select(_ => (byte)'x')],
            _ => [],
        });
    }
}
