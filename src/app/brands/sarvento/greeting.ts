/** The greeting for an hour of the day, from 0 to 23. */
export function greetingAt(hour: number): { text: string; glyph: string } {
  if (hour < 12) return { text: 'app.home-page.sarvento.morning', glyph: 'wb_twilight' };
  if (hour < 18) return { text: 'app.home-page.sarvento.afternoon', glyph: 'wb_sunny' };
  return { text: 'app.home-page.sarvento.evenning', glyph: 'nights_stay' };
}
