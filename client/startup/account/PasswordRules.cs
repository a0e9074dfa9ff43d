using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What is wrong with a typed password, if anything.</summary>
internal static class PasswordRules
{
    /// <summary>For the password of an existing account, which may hold any letters.</summary>
    public static string? Old(string text) =>
        text.Length is < Constance.MIN_LENGTH_PASSWORD or > Constance.MAX_LENGTH_PASSWORD
            ? LocalizationManager.GetText("popup_reg_pass_incorrect", ("passwordMinLength", Constance.MIN_LENGTH_PASSWORD), ("passwordMaxLength", Constance.MAX_LENGTH_PASSWORD))
            : text.Contains(' ', StringComparison.Ordinal) ? LocalizationManager.GetText("popup_reg_pass_blank") : null;

    public static string? New(string text) => AccountRules.IsNewPassword(text) ? null : LocalizationManager.GetText("popup_pw_invalid_format");

    public static string? Repeated(string text, string? password) => text == password ? null : LocalizationManager.GetText("popup_reg_confirmPass_incorrect");
}
