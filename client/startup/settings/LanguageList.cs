/*
 * Shows one row per language and applies the one pressed. Show builds the rows on first use and
 * marks the user's language; a press moves the mark, switches the texts, stores the choice and may
 * tell the server.
 */
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The languages to choose from. A choice holds at once; the server hears of it too.</summary>
public sealed class LanguageList : StackPanel
{
    public LanguageList() => Spacing = 8;

    public void Show()
    {
        // Rows are built once and reused. If no languages were there, the list stays empty and the
        // next Show tries again.
        if (Children.Count == 0)
        {
            foreach (var language in LocalizationManager.GetAllLanguageItem() ?? [])
            {
                var row = new ChooseLanguageItemController { Item = language };
                row.Pressed += PressItem;
                Children.Add(row);
            }
        }

        Mark(Me.UserSystemLanguage);
    }

    private void PressItem(ChooseLanguageItemController row)
    {
        var chosen = row.Item!.SystemLanguage;
        Mark(chosen);
        if (!LocalizationManager.ChooseLanguage(chosen))
        {
            return;
        }

        // Read before it is overwritten, so that the server is asked only on a real change, and
        // only for a known user outside IsLogInAs.
        var old = Me.UserSystemLanguage;
        Me.UserSystemLanguage = chosen;
        LocalizationManager.StoreLanguage(chosen);
        if (chosen != old && Me.UserId.Length > 0 && !Data.IsLogInAs)
        {
            AWSManager.Instance.AskServer("ChooseLanguage", new() { ["systemLanguage"] = $"{(int)chosen}" }, static _ => { }, delayNextRequestTime: DoubleTaps.NoWindow);
        }
    }

    private void Mark(SystemLanguage chosen)
    {
        foreach (var row in Children.Cast<ChooseLanguageItemController>())
        {
            row.Highlight(row.Item!.SystemLanguage == chosen);
        }
    }
}
