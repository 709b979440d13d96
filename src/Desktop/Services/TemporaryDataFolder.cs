using Kelvar.Engine;

namespace Kelvar.Desktop.Services;

/// <summary>A data folder that lives as long as one run of the program, which so begins like a first start.</summary>
internal sealed class TemporaryDataFolder : IDisposable
{
    private readonly string _usual = Device.PersistentDataPath;

    public TemporaryDataFolder() => Device.PersistentDataPath = Directory.CreateTempSubdirectory("kelvar").FullName;

    public void Dispose()
    {
        var folder = Device.PersistentDataPath;
        Device.PersistentDataPath = _usual;
        try
        {
            Directory.Delete(folder, recursive: true);
        }
        catch (IOException error)
        {
            Log.Warning($"The temporary folder {folder} stays behind: {error.Message}");
        }
    }
}
