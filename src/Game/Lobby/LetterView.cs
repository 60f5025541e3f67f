using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>A letter from the makers, in the player's language: its lines are all texts whose ids begin alike.</summary>
public sealed class LetterView : DIBehaviour
{
    /// <summary>One line each: the letter's text, its greeting and its end.</summary>
    public Label? partOfMainContentObject, recieverObj, bestWishesObj;

    /// <summary>Where the lines go.</summary>
    public Transform? mainContainer, container, bestWishesContainer;

    [Inject] private readonly ILocaleService localeService = null!;

    private readonly List<Label> texts = [];

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.LanguageChanged, (_, _) => Write());
        Write();
    }

    private void Write()
    {
        foreach (var line in texts)
            line.Owner.Destroy();
        texts.Clear();
        Add("ids_letter_reciever_", recieverObj, container);
        Add("ids_letter_main_content_", partOfMainContentObject, mainContainer);
        Add("ids_letter_best_wishes_", bestWishesObj, bestWishesContainer);
    }

    private void Add(string ids, Label? template, Transform? parent)
    {
        template?.Owner.SetActive(false);
        foreach (var text in localeService.GetStrings(ids))
        {
            if (template?.Copy(parent) is not { } line)
                return;
            line.Owner.SetActive(true);
            line.Write(text);
            texts.Add(line);
        }
    }
}
