using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Why something that the player wanted isn't done.</summary>
public enum Hindrance
{
    /// <summary>He has said no, in one way or another.</summary>
    Declined = 0,

    /// <summary>It can't be had, or the server has said no.</summary>
    Refused = 1,

    /// <summary>Something else has come between: he has gone elsewhere, or an answer didn't arrive.</summary>
    Lost = 2,
}

/// <summary>
/// Something that the player is asked, or that he wants and may have to pay for first. It ends exactly once, whichever way he goes
/// meanwhile. Whoever asks keeps what it was about: by then, the screen may show something else.
/// </summary>
public sealed class Question : Promise<object?, Hindrance>
{
    /// <summary>What the player gets when he pays, in his language. Empty where he has just read it.</summary>
    public string Goods { get; init; } = "";

    /// <summary>The drawing of that, if there is one.</summary>
    public string? Illustration { get; init; }

    /// <summary>One that needn't be put to the player.</summary>
    public static Question Agreed()
    {
        var question = new Question();
        question.Agree();
        return question;
    }

    /// <summary>What to do after a yes.</summary>
    public Question Then(Action goOn)
    {
        AddFulfilled(_ => goOn());
        return this;
    }

    /// <summary>What to do when it comes to nothing.</summary>
    public Question Otherwise(Action giveUp) => Otherwise(_ => giveUp());

    /// <inheritdoc cref="Otherwise(Action)"/>
    public Question Otherwise(Action<Hindrance> giveUp)
    {
        AddFailed(giveUp);
        return this;
    }

    /// <summary>Asks something else after a yes. Both make one question, whose answer is a yes only when both have one.</summary>
    public Question And(Func<Question> askNext)
    {
        var both = new Question();
        Then(() => askNext().Then(both.Agree).Otherwise(both.End)).Otherwise(both.End);
        return both;
    }

    /// <summary>What follows either way.</summary>
    public Question Finally(Action goOn) => Then(goOn).Otherwise(goOn);

    public void Agree() => Fulfill(null);

    public void End(Hindrance why) => Fail(why, null);

    public override void Cancel() => End(Hindrance.Lost);
}
