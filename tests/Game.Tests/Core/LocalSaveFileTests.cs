/*
 * Checks that LocalSaveFile survives a round trip, unreadable content, a crash and a full disk.
 * Each test works in a temporary folder of its own. The static hook AtomicFile.Changed is called
 * during the writing of a file, which lets a test copy the folder or throw at that moment.
 */
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Framework;

namespace Kelvar.Game.Tests.Core;

public sealed class LocalSaveFileTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("save").FullName;

    private string Target => Path.Combine(_folder, "device", LocalSaveFile.FileName);

    public void Dispose()
    {
        // The hook is static and would otherwise reach into the next test.
        AtomicFile.Changed = null;
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Everything_that_was_saved_comes_back()
    {
        var saveFile = new LocalSaveFile
        {
            OverrideLocalization = Language.French,
            QuestEndTimestampDict = { ["harvest"] = 1_700_000_000_000 },
            DatabaseHashCache = { ["BIN_DRAGONS"] = new DbHash("A1", "B2") },
            MissionsStorage = { CurrentPlayerMissions = { new ServerMissionData { RawMissionType = 20, RawVariables = ["3"] }, null } },
        };

        // The "device" folder doesn't exist yet, so saving has to create it.
        saveFile.Save(Target);
        var loaded = LocalSaveFile.LoadGame(Target);

        Assert.Equivalent(saveFile, loaded, strict: true);
        Assert.Contains("\"OverrideLocalization\":49,", File.ReadAllText(Target));
        // Nothing but the save file may remain, so a helper file of the writing would fail here.
        Assert.Equal([Target], Directory.GetFiles(Path.GetDirectoryName(Target)!));
    }

    [Theory]
    [InlineData("")]
    [InlineData("{}")]
    [InlineData("not a save file")]
    [InlineData("""{"OverrideLocalization":74,"DatabaseHashCache":null,"MissionsStorage":null,"QuestEndTimestampDict":null,"New":1}""")]
    [InlineData("""{"HasSeenQuestsUnlock":"maybe"}""")]
    public void A_broken_or_foreign_file_begins_anew(string content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Target)!);
        File.WriteAllText(Target, content);

        Assert.Equivalent(new LocalSaveFile(), LocalSaveFile.LoadGame(Target), strict: true);
        // Loading falls back to a new save only in memory and leaves the file as it was.
        Assert.Equal(content, File.ReadAllText(Target));
    }

    [Fact]
    public void A_crash_at_any_moment_of_the_writing_leaves_the_old_content_or_the_new()
    {
        Save(quest: 1);
        var crashes = new List<string>();
        // The count is read before the copy is added, so the folders are numbered from 0.
        AtomicFile.Changed = () => crashes.Add(CopyOfTheDevice(crashes.Count));

        Save(quest: 2);
        AtomicFile.Changed = null;

        // The hook ran four times. The new content can be read only from the last copy, and the
        // first three still give the old.
        Assert.Equal([1, 1, 1, 2], crashes.Select(crash => LoadQuest(crash)));
        Assert.All(crashes, crash =>
        {
            // Saving over each copy shows that leftovers of an interrupted write don't block the
            // next one. The hook must be off by now, or these saves would add to the list being
            // checked.
            Save(quest: 3, crash);
            Assert.Equal(3, LoadQuest(crash));
        });
    }

    [Fact]
    public void A_full_disk_keeps_the_old_content_and_holds_nobody_up()
    {
        Save(quest: 1);
        // Throws at the first step of the writing. Save must swallow this, as the test doesn't
        // catch it.
        AtomicFile.Changed = static () => throw new IOException("No space left on device");

        Save(quest: 2);

        Assert.Equal(1, LoadQuest(Target));
    }

    private void Save(long quest, string? path = null) =>
        new LocalSaveFile { QuestEndTimestampDict = { ["quest"] = quest } }.Save(path ?? Target);

    private static long LoadQuest(string path) => LocalSaveFile.LoadGame(path).QuestEndTimestampDict["quest"];

    private string CopyOfTheDevice(int number)
    {
        var copy = Directory.CreateDirectory(Path.Combine(_folder, $"crash{number}")).FullName;
        foreach (var file in Directory.GetFiles(Path.GetDirectoryName(Target)!))
        {
            File.Copy(file, Path.Combine(copy, Path.GetFileName(file)));
        }

        return Path.Combine(copy, LocalSaveFile.FileName);
    }
}
