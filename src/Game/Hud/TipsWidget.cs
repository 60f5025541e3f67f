using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>Shows one tip after the other, each once before any comes again.</summary>
public class TipsWidget : DIBehaviour
{
    public Label? textField;

    /// <summary>Seconds.</summary>
    public float tipTimeDuration = 3;

    /// <summary>Goes on while the game stands still.</summary>
    public bool useRealTime = true;

    /// <summary>What the ids of all tips begin with; a number from 1 on follows.</summary>
    public string localePattern = "ids_load_tips";

    [Inject] protected readonly ILocaleService localeService = null!;

    /// <summary>Not shown yet in this round.</summary>
    protected List<string> tempTipList = [];

    private Routine? showing;

    /// <summary>Each time it becomes active.</summary>
    protected virtual void InitWidget() => LoadTipsTexts();

    protected virtual void LoadTipsTexts()
    {
        App.Inject(this);
        tempTipList = [];
        for (var n = 1; localeService.GetString(localePattern + n.ToString(CultureInfo.InvariantCulture)) is { Length: > 0 } tip; n++)
            tempTipList.Add(tip);
    }

    protected virtual IEnumerator ShowTips()
    {
        while (true)
        {
            if (tempTipList.Count == 0)
                LoadTipsTexts();
            if (tempTipList.Count == 0)
                yield break;
            var next = URandom.visual.Range(0, tempTipList.Count);
            textField.Write(tempTipList[next]);
            tempTipList.RemoveAt(next);
            yield return useRealTime ? Wait.RealSeconds(tipTimeDuration) : Wait.Seconds(tipTimeDuration);
        }
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.LanguageChanged, (_, _) => LoadTipsTexts());
    }

    protected override void OnEnable()
    {
        showing?.Stop();
        InitWidget();
        showing = StartRoutine(ShowTips());
    }
}
