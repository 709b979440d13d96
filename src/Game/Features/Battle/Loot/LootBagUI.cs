using AudioSystem;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The bag at the top of the battle. It takes the loot that flies to it, and shows it when it is tapped.</summary>
public sealed partial class LootBagUI : Component
{
    [Authored] private AnimationPlayer _animation;
    [Authored] private Label _count;
    [Authored] private AudioEvent _dropSfx;
    [Authored] private LootBagInspector _inspector;

    private readonly BusConnections _connections = new();
    private readonly LootBagContent _content = new();

    public void Initialize(Battle4EventBus eventBus)
    {
        _inspector.ReadyInspection(_content);
        _connections.Connect(eventBus.LootReceived, ReceiveDrop);

        // Nobody is told of a bag that he hasn't seen.
        if (GameObject.Active)
        {
            _connections.Connect(eventBus.RequestLootBagContent, () => eventBus.RespondLootBagContent.Invoke(_content));
        }
    }

    public void Deinitialize() => _connections.Dispose();

    private void ReceiveDrop(LootItem item)
    {
        _content.AddShownContent(item);
        _count.Text = Numbers.Write(_content.Contents.Count);
        _animation.Play();
        BattleSounds.Play(_dropSfx);
        ApplicationFacade.GetEventBus<TooltipEventBus>().RefreshLootBagContentTooltip.Invoke(_content);
    }
}
