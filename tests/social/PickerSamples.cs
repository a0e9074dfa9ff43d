/*
 * Registers one sample screen with the cells of the emoji and language pickers. The module
 * initializer runs when the assembly is loaded, so nothing has to call it, and the controls are
 * built only when the sample is asked for.
 */
using System.Runtime.CompilerServices;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;
using Velmora.Client;

namespace Velmora.Tests;

/// <summary>The cells of pickers: sets of emoji, one chosen and some locked, and the languages.</summary>
internal static class PickerSamples
{
    [ModuleInitializer]
    internal static void Add() => Sample.Add(Sample.Screen("picker-cells", static () =>
    {
        var sets = IngameManager.instance.configGame.setEmojiItems;
        var emoji = new StackPanel { Orientation = Orientation.Horizontal, Spacing = 14 };
        foreach (var (i, set) in sets.Index())
        {
            // Sets 0 to 3 are owned and those from 4 on locked; set 1, an owned one, is the chosen
            // one. This writes into the shared game configuration.
            set.Owned = i < 4;
            var cell = new ChooseEmojiItemController { Item = set };
            cell.Highlight(i == 1);
            emoji.Children.Add(cell);
        }

        var languages = new StackPanel { Spacing = 10, Width = 420, HorizontalAlignment = HorizontalAlignment.Left };
        foreach (var item in LocalizationManager.GetAllLanguageItem()!)
        {
            var row = new ChooseLanguageItemController { Item = item };
            row.Highlight(item == LocalizationManager.GetCurrentLanguage());
            languages.Children.Add(row);
        }

        return new StackPanel { Margin = new Thickness(60), Spacing = 40, Children = { emoji, languages } };
    }));
}
