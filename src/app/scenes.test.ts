import { Config } from '@/core/config';
import type { SceneKey } from '@/core/sceneKeys';
import * as otherScreens from './otherScreens';
import { pathTo, type Container, type Scene } from './router/tree';
import { buildScenes } from './scenes';

const allScenes = (scene: Scene): Scene[] =>
  scene.kind === 'screen' ? [scene] : [scene, ...scene.children.flatMap(allScenes)];

const tree = (isTablet = false) => buildScenes({ isTablet });
const find = (scenes: Container, key: SceneKey) => pathTo(scenes, key)?.at(-1);

test('hides the tab of the dictionary if the brand has no dictionary', () => {
  expect(find(tree(), '_tabdictionary')).toBeDefined();
  jest.replaceProperty(Config, 'DICTIONARY', 'false');
  expect(find(tree(), '_tabdictionary')).toBeUndefined();
  jest.restoreAllMocks();
});

test('hides the tab bar on the form for immediate bookings only on tablets', () => {
  expect(find(tree(false), 'emergencyBooking')?.hideTabBar).toBe(false);
  expect(find(tree(true), 'emergencyBooking')?.hideTabBar).toBe(true);
});

test('has a scene for every screen', () => {
  const keys = allScenes(tree()).map(({ key }) => key);
  // Exports that begin with a capital letter are other components, not screens.
  const screenNames = Object.keys(otherScreens).filter((name) => !/^[A-Z]/.test(name));
  expect(screenNames.filter((name) => !keys.includes(name))).toEqual([]);
});

test('adds each scene only once to a navigation stack', () => {
  for (const scene of allScenes(tree())) {
    if (scene.kind === 'screen') continue;
    const keys = scene.children.map(({ key }) => key);
    expect(keys).toEqual([...new Set(keys)]);
  }
});
