/*
 * Checks AtomicFile, which replaces a file as a whole or not at all, and SpareCopy, which can
 * restore a file from an older copy. The tests work on real files in a temporary folder of their
 * own, and some hold them open to imitate other programs.
 */
namespace Kelvar.Engine.Tests;

public sealed class AtomicFileTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("atomic").FullName;

    /// <summary>
    /// The folder "new" doesn't exist at first, so the first write has to create it.
    /// </summary>
    private string Target => Path.Combine(_folder, "new", "save.txt");

    [Fact]
    public void A_write_that_fails_half_way_leaves_the_old_content_and_nothing_else()
    {
        AtomicFile.WriteText(Target, "old");

        Assert.Throws<InvalidDataException>(() => AtomicFile.Write(Target, stream =>
        {
            stream.Write("new"u8);
            throw new InvalidDataException();
        }));

        Assert.Equal("old", File.ReadAllText(Target));
        // Also shows that no temporary file stays behind after the failure.
        Assert.Equal([Target], Directory.GetFiles(Path.GetDirectoryName(Target)!));
    }

    [Fact]
    public void What_a_crash_left_behind_does_not_stop_the_next_write()
    {
        AtomicFile.WriteText(Target, "old");
        File.WriteAllText(Target + ".tmp", "half of someth");

        AtomicFile.WriteText(Target, "new");

        Assert.Equal("new", File.ReadAllText(Target));
    }

    /// <summary>As a virus scanner or a backup does it.</summary>
    [Fact]
    public async Task A_file_that_is_held_for_a_moment_is_waited_for()
    {
        AtomicFile.WriteText(Target, "old");
        SpareCopy.Keep(Target, "older"u8.ToArray());
        // FileShare.None locks out other access, and OpenOrCreate makes the .tmp file so that it
        // can be held too. Both the reading and the writing thus have to wait.
        var held = new[] { Target, Target + ".tmp" }.Select(path => new FileStream(path, FileMode.OpenOrCreate, FileAccess.Read, FileShare.None)).ToList();
        var work = Task.Run(() =>
        {
            SpareCopy.Mend(Target, content => content.Length > 0);
            AtomicFile.WriteText(Target, File.ReadAllText(Target) + " and new");
        });

        await Task.Delay(TimeSpan.FromMilliseconds(300), TimeProvider.System);
        Assert.False(work.IsCompleted);
        held.ForEach(file => file.Dispose());
        await work;

        // Starting with "old" and not "older", it proves that Mend waited for the file and didn't
        // take the spare copy.
        Assert.Equal("old and new", File.ReadAllText(Target));
    }

    [Fact]
    public void A_file_that_stays_held_is_no_reason_to_go_back_to_an_older_copy()
    {
        AtomicFile.WriteText(Target, "new");
        SpareCopy.Keep(Target, "old"u8.ToArray());

        using (new FileStream(Target, FileMode.Open, FileAccess.Read, FileShare.None))
        {
            // Mend must give up with an error here: a file that can't be read isn't proven
            // damaged, and restoring would lose "new".
            Assert.Throws<IOException>(() => SpareCopy.Mend(Target, content => content.Length > 0));
        }

        Assert.Equal("new", File.ReadAllText(Target));
    }

    [Fact]
    public void Only_the_user_can_read_the_file()
    {
        AtomicFile.WriteText(Target, "secret");

        if (!OperatingSystem.IsWindows())
        {
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(Target));
        }
    }

    public void Dispose() => Directory.Delete(_folder, recursive: true);
}
