import assert from 'node:assert/strict';
import { test } from 'node:test';
import { serve } from './serve.ts';

test('an address that no file can have leads to the app, and the server goes on', async (t) => {
  const site = await serve('public');
  t.after(site.stop);
  for (const address of ['%', '/', '%E0%A4%A', '%00'])
    assert.equal((await fetch(site.url + address)).status, 200);
});
