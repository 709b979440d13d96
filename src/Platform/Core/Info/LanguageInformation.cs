using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(ILanguageInformation))]
[Service(typeof(ILanguageInformationUpdater))]
[method: Inject]
public sealed class LanguageInformation(IPlatformInformation platform)
    : NotifyPropertyChanged, ILanguageInformation, ILanguageInformationUpdater
{
    private Language? _language;
    private Language? _deviceLanguage = platform.Language;
    private CountryLanguageVariation? _languageVariation;

    public Language? Language => _language;

    public Language? DeviceLanguage => _deviceLanguage;

    public CountryLanguageVariation? LanguageVariation => _languageVariation;

    public void UpdateLanguage(Language? language) => Store(ref _language, language, nameof(Language));

    public void UpdateDeviceLanguage(Language? language) => Store(ref _deviceLanguage, language, nameof(DeviceLanguage));

    public void UpdateLanguageVariation(CountryLanguageVariation? variation) =>
        Store(ref _languageVariation, variation, nameof(LanguageVariation));

    // Taking a choice back is announced even when there was none.
    private void Store<T>(ref T? field, T? value, string name)
        where T : struct, Enum
    {
        if (value is null || !value.Equals(field))
        {
            field = value;
            RaisePropertyChanged(name);
        }
    }
}
