namespace Sixfold.Engine;

/// <summary>Selection and caret that a label shows for the field it belongs to, as places between characters.</summary>
internal readonly record struct TextMarks(int From, int To, int Caret, bool ShowsCaret);
