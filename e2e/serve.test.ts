import assert from 'node:assert/strict';
import { test } from 'node:test';
import { serve } from './serve.ts';

test('serves the app even if the URL contains invalid escape sequences', async (t) => {
  const site = await serve('public');
  t.after(site.stop);
  for (const address of ['%', '/', '%E0%A4%A', '%00'])
    assert.equal((await fetch(site.url + address)).status, 200);
});
