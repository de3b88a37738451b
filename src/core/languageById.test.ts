/*
 * Looks up a language by number and by text: the text "12" must not match the number 12.
 */
import { languageById } from './languageById';
import { app } from './testing/app';

test('finds languages by their exact id', () => {
  app.state.languages = { allLanguages: [{ id: 12, language: 'Somali' }] };
  expect(languageById(12).language).toBe('Somali');
  expect(languageById('12')).toEqual({ language: 'Language Missing' });
});
