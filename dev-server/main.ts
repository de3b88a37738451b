/*
 * Starts the server on `PORT`, or 4600 by default, and prints the test users.
 */
import { startDevServer } from './index.ts';
import { listTestUsers } from './listTestUsers.ts';

const server = await startDevServer({ port: Number(process.env.PORT ?? 4600) });
console.log(`The development server runs at ${server.url}\n\n${listTestUsers(server.data)}`);
