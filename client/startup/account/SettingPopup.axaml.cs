/*
 * Lets the player edit full name, email and phone number, and sends the server only what differs
 * from Me. OnCustomShow fills the fields, PressSave checks the form and gathers the changes by
 * parameter code, and Saved copies the server's answer back into Me. With no changes the popup
 * closes without a request.
 */
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>What the player tells about the person behind the name: only those who run the game see it.</summary>
public partial class SettingPopup : PopupBase
{
    public SettingPopup()
    {
        InitializeComponent();
        emailField.Rule = static text => text.Length == 0 || NewSettingPopup.IsValidEmail(text) ? null : LocalizationManager.GetText("settings_email_invalid");
        saveBtn.Click += (_, _) => PressSave();
    }

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        (fullnameField.Text, emailField.Text, phoneNumberField.Text) = (Me.Fullname, Me.UserEmail.Value, Me.UserPhoneNumber.Value);
        // A confirmed email can't be edited here.
        emailField.IsEnabled = !Me.UserEmail.IsConfirmed;
    }

    private void PressSave()
    {
        if (!form.Check())
        {
            return;
        }

        var changes = new Dictionary<byte, object?>();
        string name = fullnameField.Text ?? "", email = (emailField.Text ?? "").ToLowerInvariant(), phone = phoneNumberField.Text ?? "";
        // An emptied name or email counts as unchanged, so neither can be erased here.
        if (name.Length > 0 && name != Me.Fullname)
        {
            changes[Code.Fullname] = name;
        }

        if (email.Length > 0 && email != Me.UserEmail.Value)
        {
            changes[Code.UserEmail] = email;
        }

        // Unlike the two above, an emptied phone number is sent, which is how a player removes it.
        if (phone != Me.UserPhoneNumber.Value)
        {
            changes[Code.UserPhoneNumber] = phone;
        }

        if (changes.Count == 0)
        {
            Close();
            return;
        }

        Results.Plain.Send((ok, error) => Api.ChangeInformation(changes, ok, error), Saved, closes: this);
    }

    private static void Saved(CustomOperationResponse answer)
    {
        var told = answer.ScriptData!;
        // A key that the answer leaves out keeps its old value.
        Me.Fullname = told.GetString(Code.Fullname) ?? Me.Fullname;
        Me.UserEmail.Value = told.GetString(Code.UserEmail) ?? Me.UserEmail.Value;
        Me.UserPhoneNumber.Value = told.GetString(Code.UserPhoneNumber) ?? Me.UserPhoneNumber.Value;
    }
}
