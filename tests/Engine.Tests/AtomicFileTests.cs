namespace Kelvar.Engine.Tests;

public sealed class AtomicFileTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("atomic").FullName;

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
