/*
 * Finds a tutorial by its id, which FindByName takes as the name.
 */
namespace Kelvar.Data;

/// <summary>The tutorials with their steps.</summary>
[EcsDatabase("Tutorials", "BIN_TUTORIALS")]
public sealed class TutorialsDatabase : EcsDatabase<TutorialsDatabase>
{
    public TutorialData? GetTutorialById(string? id) => FindByName<TutorialData>(id);
}
