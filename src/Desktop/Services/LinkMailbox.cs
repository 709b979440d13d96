using Kelvar.Desktop.Commands;
using Kelvar.Engine;
using OmbrelNet.Framework;

namespace Kelvar.Desktop.Services;

/// <summary>
/// How a link reaches a game that is running already: the second program leaves it in the data folder and ends. Whoever holds the
/// lock there is the one that looks.
/// </summary>
internal sealed class LinkMailbox : IDisposable
{
    public const string Help = """
          --link URL           follows a link such as "kelvar://gift?campaignId=welcome"; a game that is running already gets it
        """;

    private static readonly TimeSpan BetweenLooks = TimeSpan.FromSeconds(0.5);

    private readonly FileStream _lock;
    private readonly string _path = LinkPath;
    private long _lastLook;

    private LinkMailbox(FileStream @lock) => _lock = @lock;

    private static string Folder => Directory.CreateDirectory(Path.Combine(Device.PersistentDataPath, "Links")).FullName;

    private static string LinkPath => Path.Combine(Folder, "pending");

    /// <summary>Takes the option; none when no link was given.</summary>
    public static string? Take(Arguments arguments)
    {
        var link = arguments.TakeText("--link");
        return link == null || DeepLinkController.FindCampaign(new DeepLinkInfos(link, null, null)) != null
            ? link
            : throw new UsageException($"--link needs an address with a campaign, such as \"kelvar://gift?campaignId=welcome\", not \"{link}\".");
    }

    /// <summary>None when another game has it.</summary>
    public static LinkMailbox? TryOpen()
    {
        try
        {
            return new LinkMailbox(new FileStream(Path.Combine(Folder, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None));
        }
        catch (IOException)
        {
            return null;
        }
    }

    public static void Post(string link) => AtomicFile.WriteText(LinkPath, link);

    /// <summary>Called between frames.</summary>
    public void Deliver()
    {
        if (TimeProvider.System.GetElapsedTime(_lastLook) < BetweenLooks)
        {
            return;
        }

        _lastLook = TimeProvider.System.GetTimestamp();
        if (File.Exists(_path) && TryTake() is { } link)
        {
            DeepLink.Open(link);
            DeepLinkController.LinkArrived.Invoke();
        }
    }

    public void Dispose() => _lock.Dispose();

    /// <summary>None while another program holds the file: no frame waits for it, because there is a next look.</summary>
    private string? TryTake()
    {
        try
        {
            var link = File.ReadAllText(_path);
            File.Delete(_path);
            return link;
        }
        catch (Exception error) when (HeldFile.IsCause(error))
        {
            return null;
        }
    }
}
