/*
 * Checks that preferences survive on disk through damage, locks, full disks and read-only folders,
 * and that failed saves are reported in LastSaveError instead of being thrown. The constructor
 * saves account 12 through the framework's own IPreferences, so a test begins with a valid
 * encrypted file and its ".spare" copy. Tests then harm the files in the temporary data folder and
 * call Open, which reads them again with a fresh instance, to see what a restarted program would
 * find.
 */
using Kelvar.Engine;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using OmbrelNet.Utilities;

namespace Kelvar.Platform.Tests.Core;

public sealed class PreferencesTests : IDisposable
{
    private readonly TestFramework _test = new();
    private readonly IPreferences _preferences;

    public PreferencesTests()
    {
        _preferences = _test.Get<IPreferences>();
        _preferences.Set("LastAccountId", 12L);
        _preferences.SetStructure("Seen", new List<string> { "märchen" });
        _preferences.SaveToDisk();
    }

    private string FilePath => _test.DataFile("Preferences.json");

    [Fact]
    public void Values_outlive_the_program_and_cannot_be_read_elsewhere()
    {
        Assert.Null(_preferences.LastSaveError);
        // The file begins with the four bytes "ONET"; the case "only the header" further down cuts
        // the content to just these.
        Assert.StartsWith("ONET", File.ReadAllText(FilePath));
        Assert.DoesNotContain("LastAccountId", File.ReadAllText(FilePath));

        var next = Open();
        Assert.Equal(12, next.Get<long>("LastAccountId"));
        Assert.Equal(["märchen"], next.Get<List<string>>("Seen")!);

        // Without the key and its spare the encrypted file can't be deciphered, so a new instance
        // begins without values although Preferences.json is still there.
        File.Delete(_test.DataFile("installation.key"));
        File.Delete(_test.DataFile("installation.key.spare"));
        Assert.False(Open().Exist("LastAccountId"));
    }

    [Theory]
    [InlineData("nothing at all")]
    [InlineData("no values")]
    [InlineData("something else")]
    [InlineData("a name twice")]
    [InlineData("half of it")]
    [InlineData("one wrong bit")]
    [InlineData("only the header")]
    public void A_damaged_file_comes_back_from_its_copy_and_without_one_begins_anew_and_is_kept_aside(string damage)
    {
        var content = File.ReadAllBytes(FilePath);
        // The last arm serves "one wrong bit": it keeps the content but flips the lowest bit of
        // the final byte, so length and header stay right and only a check of the content can
        // notice.
        content = damage switch
        {
            "nothing at all" => [],
            "no values" => "[1, 2]"u8.ToArray(),
            "something else" => "<html>"u8.ToArray(),
            "a name twice" => """{"LastAccountId":1,"LastAccountId":2}"""u8.ToArray(),
            "half of it" => content[..(content.Length / 2)],
            "only the header" => content[..4],
            _ => [.. content[..^1], (byte)(content[^1] ^ 1)],
        };
        File.WriteAllBytes(FilePath, content);
        Assert.True(Open().Exist("LastAccountId"));

        // The damage is written a second time so that this half doesn't depend on what the first
        // Open did to the file. With the spare gone as well, nothing is left to restore.
        File.WriteAllBytes(FilePath, content);
        File.Delete(FilePath + ".spare");
        var next = Open();
        Assert.False(next.Exist("LastAccountId"));
        Assert.False(next.LoadFromDisk());

        next.Set("LastAccountId", 13L);
        next.SaveToDisk();

        Assert.Null(next.LastSaveError);
        Assert.Equal(13, Open().Get<long>("LastAccountId"));
        // Saving after a fresh start must not destroy the damaged bytes; they have to be found
        // unchanged under ".unreadable".
        Assert.Equal(content, File.ReadAllBytes(FilePath + ".unreadable"));
    }

    [Fact]
    public void A_full_disk_loses_neither_the_old_file_nor_the_new_values()
    {
        Assert.SkipUnless(Device.PlatformName == "Linux", "Only Linux has a device that is always full.");
        // A save writes to the ".tmp" name first, so the link sends those bytes to a device that
        // refuses them while the real file stays untouched.
        File.CreateSymbolicLink(FilePath + ".tmp", "/dev/full");

        _preferences.Set("LastAccountId", 13L);
        _preferences.SaveToDisk();

        var error = Assert.IsType<PreferencesInsufficientSpaceException>(_preferences.LastSaveError);
        Assert.Equal("Insufficient space on the device to save preferences.", error.Message);
        Assert.Equal(12, Open().Get<long>("LastAccountId"));

        // Nobody removes the link here, so this save can succeed only if the failed one left no
        // ".tmp" in the way. The value 13 was kept in memory and needs no second Set.
        _preferences.SaveToDisk();
        Assert.Null(_preferences.LastSaveError);
        Assert.Equal(13, Open().Get<long>("LastAccountId"));
    }

    [Fact]
    public void A_locked_file_and_a_folder_that_cannot_be_written_are_only_reported()
    {
        using (File.Open(FilePath + ".tmp", FileMode.Create, FileAccess.Write, FileShare.None))
        {
            _preferences.Set("LastAccountId", 13L);
            _preferences.SaveToDisk();
            // IsType wants the exact type, so a lock reported as
            // PreferencesInsufficientSpaceException would not pass.
            Assert.IsType<PreferencesException>(_preferences.LastSaveError);
        }

        // A plain file takes the name of the folder that "blocked/Cache.json" needs, so the folder
        // can't be created. The value must still be readable from memory.
        File.WriteAllText(_test.DataFile("blocked"), "a file where a folder should be");
        var blocked = new Preferences(_test.Get<IDirectoryManager>(), "blocked/Cache.json", encrypt: false);
        blocked.Set("a", 1);
        blocked.SaveToDisk();
        Assert.NotNull(blocked.LastSaveError);
        Assert.Equal(1, blocked.Get<int>("a"));

        _preferences.SaveToDisk();
        Assert.Null(_preferences.LastSaveError);
        Assert.Equal(13, Open().Get<long>("LastAccountId"));
    }

    [Theory]
    [InlineData("Preferences.json")]
    [InlineData("installation.key")]
    public void Nobody_begins_anew_because_another_program_holds_his_sign_in(string name)
    {
        // Without the spare there is nothing to fall back on, so the locked file itself decides
        // the outcome.
        File.Delete(_test.DataFile(name + ".spare"));
        using (File.Open(_test.DataFile(name), FileMode.Open, FileAccess.Read, FileShare.None))
        {
            // The constructor reads the file, so the lock shows as an exception from Open.
            // Beginning with empty values or a new key instead would let the next save overwrite
            // the account, which must still be 12 once the lock is gone.
            Assert.Contains("can't be read", Assert.Throws<UserErrorException>(Open).Message);
        }

        Assert.Equal(12, Open().Get<long>("LastAccountId"));
    }

    /// <summary>As virus scanners do.</summary>
    [Fact]
    public void A_program_that_looks_into_the_file_as_soon_as_it_is_written_makes_no_save_fail()
    {
        FileStream? held = null;
        // Takes an exclusive lock at the first change where the file has content and no ".tmp" is
        // left, that is, as soon as the new file is in place. Until then held stays null and the
        // next change tries again; afterwards the one handle is kept.
        AtomicFile.Changed = () => held ??= new FileInfo(FilePath).Length > 0 && !File.Exists(FilePath + ".tmp") ? File.Open(FilePath, FileMode.Open, FileAccess.Read, FileShare.None) : null;
        try
        {
            _preferences.Set("LastAccountId", 13L);
            _preferences.SaveToDisk();
        }
        finally
        {
            // The hook is static and would go on opening files during other tests if it stayed
            // set.
            AtomicFile.Changed = null;
            held?.Dispose();
        }

        // Proves that the lock was really taken; otherwise the save would have passed without
        // meeting it.
        Assert.NotNull(held);
        Assert.Null(_preferences.LastSaveError);
    }

    [Fact]
    public void A_damaged_file_that_somebody_has_cleared_away_keeps_nothing_from_being_saved()
    {
        File.Delete(FilePath + ".spare");
        File.WriteAllText(FilePath, "");
        var next = Open();
        // Open has seen an empty, unreadable file, but it is gone before the save wants to set it
        // aside. The missing file must not make the save fail.
        File.Delete(FilePath);

        next.Set("LastAccountId", 13L);
        next.SaveToDisk();

        Assert.Equal(13, Open().Get<long>("LastAccountId"));
    }

    [Fact]
    public void A_folder_for_reading_only_gives_its_values_and_takes_none()
    {
        // Reads the very file that the constructor saved, but through a directory that refuses
        // writing. Set still changes the value in memory, so shipped gives 13 while the disk keeps
        // 12.
        var shipped = new Preferences(new ReadOnlyFolders(), "Preferences.json", encrypt: true);
        Assert.Equal(12, shipped.Get<long>("LastAccountId"));

        shipped.Set("LastAccountId", 13L);
        shipped.SaveToDisk();

        Assert.IsType<PreferencesException>(shipped.LastSaveError);
        Assert.Equal(13, shipped.Get<long>("LastAccountId"));
        Assert.Equal(12, Open().Get<long>("LastAccountId"));
    }

    [Fact]
    public void Names_may_lead_into_folders_but_never_out_of_the_players_own()
    {
        var directories = _test.Get<IDirectoryManager>();
        var cache = new Preferences(directories, "Social/12/Cache.json", encrypt: false);
        cache.Set("name", "dragon");
        cache.SaveToDisk();
        Assert.Equal("""{"name":"dragon"}""", File.ReadAllText(_test.DataFile("Social/12/Cache.json")));

        // The path climbs out of the data folder, so the save must be refused; as with other
        // failures, this shows in LastSaveError and not as an exception.
        var outside = new Preferences(directories, "../outside.json", encrypt: false);
        outside.SaveToDisk();
        Assert.NotNull(outside.LastSaveError);
    }

    [Fact]
    public void Values_are_read_as_what_is_asked_for()
    {
        _preferences.Set("text", "17");
        _preferences.Set("word", "dragon");
        // A stored null counts as existing, but TryGet refuses it and Get gives the default, 0 for
        // int. Text that is no number differs: there TryGet gives false and Get throws.
        _preferences.Set("none", null);
        _preferences.Set("half", 0.5);

        Assert.Equal(17, _preferences.Get<int>("text"));
        Assert.Equal(0.5, _preferences.Get<double>("half"));
        Assert.True(_preferences.Exist("none"));
        Assert.Equal(0, _preferences.Get<int>("none"));
        Assert.False(_preferences.TryGet<int>("none", out _));
        Assert.False(_preferences.TryGet<int>("word", out _));
        Assert.False(_preferences.TryGet<int>("missing", out _));
        Assert.Throws<FormatException>(() => _preferences.Get<int>("word"));
    }

    [Fact]
    public void The_login_remembers_its_account_in_numbered_files()
    {
        var login = _test.Get<ILoginPreferences>();
        login.Initialize(1);
        Assert.Equal(12, login.GetLastAccountId());

        // Number 1 sees the account saved by the constructor, while number 2 has a file of its own
        // and so begins at 0.
        login.Initialize(2);
        Assert.Equal(0, login.GetLastAccountId());
        login.SaveLastAccountId(77);

        Assert.True(File.Exists(_test.DataFile("Preferences-2.json")));
    }

    public void Dispose() => _test.Dispose();

    /// <summary>
    /// Builds a second instance on the same folders, so its values come from disk and not from the
    /// memory of _preferences.
    /// </summary>
    private Preferences Open() => new(_test.Get<IDirectoryManager>());

    private sealed class ReadOnlyFolders : IDirectoryManager
    {
        public IDirectory Persistent { get; } = new FileDirectory(Device.PersistentDataPath, @readonly: true);

        public IDirectory Temporary => Persistent;

        public IDirectory Data => Persistent;

        public IDirectory Streaming => Persistent;
    }
}
