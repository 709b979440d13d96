using OmbrelNet.Framework;
using OmbrelNet.Utilities;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Writes the sessions and the milestones of an installation into the journal. It knows the installation by a made-up id; a desktop
/// has none for advertising.
/// </summary>
public sealed class AttributionClient(Journal journal) : IResource
{
    private const string IdKey = "Id";

    private readonly PropertyDict _sessionParameters = [];

    /// <summary>Empty until the client is started.</summary>
    public string Adid { get; private set; } = "";

    public void AddSessionCallbackParameter(string name, string value) => _sessionParameters[name] = value;

    public void Start(bool isSandbox)
    {
        var kept = new Preferences(ApplicationFacade.GetService<IDirectoryManager>()!, "Attribution.json", encrypt: false);
        if (!kept.TryGet<string>(IdKey, out var id))
        {
            kept.Set(IdKey, id = Guid.NewGuid().ToString("N"));
            kept.SaveToDisk();
        }

        Adid = id;
        journal.Write(("attribution", "session"), ("installation", Adid), ("environment", isSandbox ? "sandbox" : "production"), ("parameters", _sessionParameters));
    }

    /// <summary>A client that was not started tracks nothing.</summary>
    public void TrackEvent(string token)
    {
        if (Adid.Length > 0)
        {
            journal.Write(("attribution", "event"), ("installation", Adid), ("token", token));
        }
    }
}
