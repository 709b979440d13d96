using System.ComponentModel;

namespace OmbrelNet.Framework;

/// <summary>The language that the player chose, and the machine's own.</summary>
public interface ILanguageInformation : INotifyPropertyChanged
{
    Language? Language { get; }

    Language? DeviceLanguage { get; }

    CountryLanguageVariation? LanguageVariation { get; }
}

public interface ILanguageInformationUpdater
{
    void UpdateLanguage(Language? language);

    void UpdateDeviceLanguage(Language? language);

    void UpdateLanguageVariation(CountryLanguageVariation? variation);
}
