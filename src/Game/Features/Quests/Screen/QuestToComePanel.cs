using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Keeps the place of a quest line that one of the player's next levels brings.</summary>
public sealed partial class QuestToComePanel : Component
{
    [Authored] private Picture _background;
    [Authored] private Label _title;
    [Authored] private LockSign _lock;

    public void Setup(TieredQuestData line, int level)
    {
        // On the day of that level it may be another colour's.
        _title.Text = line.QuestType == TieredQuestType.Scales
            ? Localization.Get("global_quests_scale_search_var_title")
            : ApplicationFacade.GetModel<TieredQuestsModel>().GetQuestTitle(line);
        _lock.Show(isLocked: true, level);
        _background.GameObject.Active = false;
        GameObject.GetOrAddComponent<CdnTextureLoader>().LoadTexture(_background, TieredQuestPanel.GetBackgroundPath(line), replaceRequired: true);
    }
}
