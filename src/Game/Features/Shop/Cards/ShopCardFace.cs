using System.Collections;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What all cards on the shop's shelves look like: a title, a window for the goods, and a price or the reason for none.</summary>
public sealed partial class ShopCardFace : Component
{
    private const string WaitClip = "Wait";
    private const string EnterClip = "Enter";
    private const string FlameClip = "Flame";

    [Authored] private Picture _body;
    [Authored] private Sprite _plainBody;
    [Authored] private Sprite _memberBody;
    [Authored] private Sprite _spentBody;
    [Authored] private Picture _window;

    /// <summary>Each is asked for by the end of its name.</summary>
    [Authored] private Sprite[] _windows = [];

    [Authored] private Material _spentMaterial;
    [Authored] private Label _title;
    [Authored] private Label _vipTitle;
    [Authored] private GameObject _vipOrnaments;
    [Authored] private Label _offerCount;
    [Authored] private Button _button;
    [Authored] private ButtonFaceBlock _buttonFace;
    [Authored] private Label _price;
    [Authored] private TimerComponent _waiting;
    [Authored] private Label _waitsFor;
    [Authored] private GameObject _soldOut;
    [Authored] private Label _soldOutText;
    [Authored] private GameObject _checkMark;
    [Authored] private Label _tag;
    [Authored] private TimerComponent _tagTime;

    [Authored, AnimationNeeds(States = [WaitClip, EnterClip, FlameClip])]
    private AnimationPlayer _animation;

    [Authored] private Button _infoButton;

    private Action? _tellContents;

    /// <summary>The middle of the window.</summary>
    [Authored] public RectTransform Goods { get; set; }

    /// <summary>The card leads to a membership then, whatever the price.</summary>
    private bool IsClosed => _vipOrnaments.Active && !ShopUtil.IsMember;

    /// <summary>Makes the whole card press like its button, unless there is something to tell of its goods.</summary>
    public void OnPress(Action press)
    {
        _button.Click.AddListener(press);
        GetComponent<Button>()!.Click.AddListener(() => (_tellContents ?? press)());
    }

    /// <summary>Who touches the picture of a chest wants to know what is in it. Only its button buys.</summary>
    public void OnLookInside(Action tellContents)
    {
        _tellContents = tellContents;
        _infoButton.GameObject.Active = true;
        _infoButton.Click.AddListener(tellContents);
    }

    /// <summary>What a touch beside the button tells of the goods. Nobody buys by it.</summary>
    public void OnTouch(Action? tellContents) => _tellContents = tellContents;

    public void SetLook(string title, string window, bool isVip, bool isSoldOut, bool isFree = false)
    {
        _body.Art = isVip ? _memberBody : isSoldOut ? _spentBody : _plainBody;
        var ending = isSoldOut ? "spent" : isVip ? "member" : window;
        _window.Art = Array.Find(_windows, sprite => sprite.Name.EndsWith(ending, StringComparison.Ordinal)) ?? _windows[0];
        _title.Text = isVip ? "" : title;
        _vipTitle.Text = isVip ? title : "";
        _vipOrnaments.Active = isVip;
        _soldOut.Active = isSoldOut;
        _soldOutText.Text = Social.Localization.Get(ShopItemUI.GetSoldOutKey(isFree));
        _checkMark.Active = isSoldOut;
        _button.GameObject.Active = !isSoldOut;
    }

    /// <summary>Takes the colour out of the goods.</summary>
    public void Fade() => Goods.GetComponentsInChildren<Picture>(includeInactive: true).ForEach(picture => picture.Material = _spentMaterial);

    /// <summary>To be called after the look is set, which says who may buy.</summary>
    public void SetPrice(string text) => _price.Text = IsClosed && text.Length > 0 ? Social.Localization.Get("shop_for_members") : text;

    /// <summary>A price that only members pay asks for the membership first.</summary>
    public void SetPayable(bool isPayable) => _buttonFace.ShowPayable(isPayable || IsClosed || !_button.GameObject.Active);

    public void SetOfferCount(string text) => ShowOn(_offerCount, text);

    public void SetTag(string text) => ShowOn(_tag, text);

    /// <summary>Says on the tag how long a sale lasts.</summary>
    public void SetTagTime(double seconds, Action atZero, string text) => _tagTime.SetTime(seconds, atZero, text);

    /// <summary>Says in the place of the button how long the player has to wait.</summary>
    public void SetWaiting(double seconds, Action atZero, string waitsFor)
    {
        (_checkMark.Active, _button.GameObject.Active) = (false, false);
        _waitsFor.Text = waitsFor;
        _waiting.SetTime(seconds, atZero);
    }

    public void PlayFlameEffect() => _animation.Play(FlameClip);

    public void Enter(float delay) => StartRoutine(EnterAfter(delay));

    private static void ShowOn(Label label, string text) => (label.Text, label.Transform.Parent!.GameObject.Active) = (text, text.Length > 0);

    private IEnumerator EnterAfter(float delay)
    {
        _animation.Play(WaitClip);
        yield return new WaitForSeconds(delay);
        _animation.Play(EnterClip);
    }
}
