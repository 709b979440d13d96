/*
 * Offers the engine's persistent and temporary folders for reading and writing, and the program's
 * base folder and the engine's content folder for reading only.
 */
using Kelvar.Engine;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(IDirectoryManager))]
public sealed class EngineDirectoryManager : IDirectoryManager
{
    public IDirectory Persistent { get; } = new FileDirectory(Device.PersistentDataPath, false);

    public IDirectory Temporary { get; } = new FileDirectory(Device.TemporaryCachePath, false);

    public IDirectory Data { get; } = new FileDirectory(AppContext.BaseDirectory, true);

    public IDirectory Streaming { get; } = new FileDirectory(Device.ContentPath, true);
}
