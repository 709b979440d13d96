/*
 * Carries the state of one stop on a chapter's path over to its button, and sets up the dragon and
 * the health bar of an alpha. Set2DNodeButton has to come first: the button is reached through Ui,
 * which gives null once it is destroyed, so that calls which need it then do nothing. The Start
 * methods switch the look by SetNodeStatus, then set off the animation and the sound. The alpha's
 * model hangs on the scene and not on the button, so it doesn't go when the buttons are cleared.
 */
using System.Globalization;
using System.Numerics;
using AudioSystem;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A stop on the path of a chapter. What the player sees and taps of it is its button; only an alpha stands in the scene itself.</summary>
public sealed partial class ExplorationNode : Component
{
    private const string NodeNumberName = "node_number";
    private const string AlphaIdle = "idle_fight";
    private const string WonAlphaIdle = "idle_content";

    /// <summary>The size of a dragon's drawing, and where its feet are in it.</summary>
    private static readonly Vector2 FigureSize = new(600, 500);

    private static readonly Vector2 FigureFeet = new(0.5f, 0.08f);

    [Authored] private bool _isAlphaNode;
    [Authored] private RectTransform? _alphaPosition;
    [Authored] private TextSlicedSlider _alphaProgressUITemplate;
    [Authored] private Vector2 _alphaProgressUIOffset;

    private ExplorationNodeUI? _explorationNodeUI;
    private TextSlicedSlider? _alphaProgressUI;
    /// <summary>
    /// Set as soon as loading begins, and never taken back, so a node gets one model at most.
    /// </summary>
    private bool _hasAlpha;

    public bool IsAlphaNode => _isAlphaNode;

    /// <summary>Its place in the chapter.</summary>
    public int NodeIndex { get; set; }

    /// <summary>Whether the player has tapped it before it could open, and has done nothing else since. It is asked once.</summary>
    public bool TakeEarlyTap() => PressGuard.Take(Ui?.GameObject);

    /// <summary>None before the node has one, and after the chapter's buttons were cleared.</summary>
    private ExplorationNodeUI? Ui => _explorationNodeUI.IsAlive ? _explorationNodeUI : null;

    public void Set2DNodeButton(ExplorationNodeUI nodeUi)
    {
        _explorationNodeUI = nodeUi;
        nodeUi.Indicator.Show(null);
    }

    public void SetNodeStatus(NodeState nodeState)
    {
        if (Ui is not { } ui)
        {
            return;
        }

        // Just one of the six looks is shown at a time. Whatever has no arm of its own falls to
        // Basic, such as a common node that hasn't been started.
        var shown = (_isAlphaNode, nodeState) switch
        {
            (true, NodeState.NotStarted) => ui.Boss,
            (true, NodeState.Started) => ui.BossActive,
            (true, NodeState.Complete) => ui.BossCompleted,
            (false, NodeState.Started) => ui.BasicActive,
            (false, NodeState.Complete) => ui.BasicCompleted,
            _ => ui.Basic,
        };
        Array.ForEach(ui.Parts, part => part.Active = part == shown);
        ui.Indicator.SetActive(nodeState == NodeState.Started);
    }

    public void SetNodeNumber(int number)
    {
        // Each look may carry its own label, so the number goes into all of them and stays right
        // when the look changes. Looks without such a label are passed over.
        foreach (var part in Ui?.Parts ?? [])
        {
            part.Transform.Find(NodeNumberName)?.GameObject.GetComponent<Label>()?.Text = number.ToString(CultureInfo.InvariantCulture);
        }
    }

    /// <param name="rewardEntity">None hides the bubble.</param>
    public void SetNodeReward(Entity? rewardEntity) => Ui?.Indicator.Show(rewardEntity);

    public void SetAllRewards(IReadOnlyList<Entity> rewards) => Ui?.Indicator.ShowBesides(rewards);

    /// <param name="isWon">A great dragon that has been won over no longer scowls.</param>
    public void SetAlphaDragon(DragonData? dragonData, bool isWon)
    {
        if (_hasAlpha || _alphaPosition == null || dragonData?.Id == null || AssetDatabase.GetDragon(dragonData.Id) is not { } assets)
        {
            return;
        }

        _hasAlpha = true;
        assets.GetDragonTier(DragonForm.GorrumWing).Model3DLr.Load()?.AddFulfilled(model =>
        {
            // Loading may end after the chapter was left, when there is no place for the model any
            // more.
            if (this.IsAlive)
            {
                ShowAlpha(model.Instantiate(_alphaPosition), assets, isWon ? WonAlphaIdle : AlphaIdle);
            }
        });
    }

    public void SetAlphaProgress(BattleData battleData, int damageDealt)
    {
        if (Ui is not { } ui || battleData.Enemies is not [var alpha, ..])
        {
            return;
        }

        var max = BattleWaveData.CreateEnemy(ApplicationFacade.GetModel<BattleModel>().Content, alpha).MaxHp;
        // The bar shows the health that is left, not the damage: 300 dealt to an alpha of 1000
        // gives 700 of 1000, and 1200 dealt gives 0.
        var left = Math.Max(max - damageDealt, 0);
        // The bar is a child of the button and is destroyed with it. A living one is used again,
        // so repeated calls don't pile up bars.
        _alphaProgressUI = _alphaProgressUI.IsAlive ? _alphaProgressUI : _alphaProgressUITemplate.Instantiate(ui.Transform);
        _alphaProgressUI.Transform.AnchoredPosition = _alphaProgressUIOffset;
        _alphaProgressUI.SetValue(left, max);
        _alphaProgressUI.SetText(Numbers.OutOf(left, max));
    }

    public void ShowNode() => Animate("show");

    public void StartNodeActivationAnimation()
    {
        SetNodeStatus(NodeState.Started);
        Animate("activate");
        AudioPlayer.PlayOnce(AudioEvents.Exploration.GetNodeActive());
    }

    public void StartNodeCompletionAnimation()
    {
        SetNodeStatus(NodeState.Complete);
        Animate("complete");
        AudioPlayer.PlayOnce(AudioEvents.Exploration.GetNodeComplete());
    }

    public void StartNodeRewardActivationAnimation()
    {
        SetNodeStatus(NodeState.Complete);
        Animate("activate_reward");
        AudioPlayer.PlayOnce(AudioEvents.Exploration.GetNodeActiveReward());
    }

    /// <summary>
    /// Takes away the bar and the bubble, but leaves the button, its look and the alpha's model as
    /// they are.
    /// </summary>
    public void Reset()
    {
        if (_alphaProgressUI.IsAlive)
        {
            _alphaProgressUI.GameObject.Destroy();
        }

        SetNodeReward(null);
    }

    private static void ShowAlpha(GameObject alpha, DragonAssets assets, string idle)
    {
        // With the pivot at the feet, 40 units above the lower edge of a drawing 500 high,
        // position zero sets the feet right on the authored place.
        alpha.Transform.Pivot = FigureFeet;
        alpha.Transform.SizeDelta = FigureSize;
        alpha.Transform.AnchoredPosition = Vector2.Zero;
        if (assets.BattleAnimController.LoadSync() is { } motions)
        {
            var animator = alpha.AddComponent<Animator>();
            (animator.KeepState, animator.Controller) = (true, motions);
            animator.Play(idle);
        }
    }

    private void Animate(string trigger)
    {
        // SetupNodes leaves the buttons hidden, so the button is woken before its animator gets
        // the trigger. An alpha's "show" becomes "boss_show", and these names have to match the
        // parameters that ExplorationNodeUI lists for its animator.
        Ui?.GameObject.Active = true;
        Ui?.NodeAnimator.SetTrigger($"{(_isAlphaNode ? "boss" : "basic")}_{trigger}");
    }
}
