using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(IMainAccountInformation))]
[Service(typeof(IMainAccountInformationUpdater))]
public sealed class MainAccountInformation : NotifyPropertyChanged, IMainAccountInformation, IMainAccountInformationUpdater
{
    // In the order in which the families first gave one.
    private readonly OrderedDictionary<Type, string> _identifiers = [];
    private Type? _backend;
    private string? _identifier;

    public Type? Backend => _backend;

    public string? Identifier => _identifier;

    public void Update(Type backend, string? identifier)
    {
        ArgumentNullException.ThrowIfNull(backend);
        if (identifier is null)
        {
            _identifiers.Remove(backend);
        }
        else
        {
            _identifiers[backend] = identifier;
        }

        var main = _identifiers.FirstOrDefault();
        Change(ref _backend, main.Key, nameof(Backend));
        Change(ref _identifier, main.Value, nameof(Identifier));
    }
}
