namespace Kelvar.Data;

/// <content>Hands the content on to the effects, which read curves.</content>
public partial class AbilityData : IContentReader
{
    GameContent? IContentReader.Content
    {
        set => Effects?.ForEach(effect => effect.Content = value);
    }
}
