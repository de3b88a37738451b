/*
 * Starts one agency on the port from `PORT`, or on 4600 without it, and prints its address and who
 * can sign in.
 */
import { startAgency } from './index.ts';
import { whoCanSignIn } from './whoCanSignIn.ts';

const agency = await startAgency({ port: Number(process.env.PORT ?? 4600) });
console.log(`The agency is open at ${agency.url}\n\n${whoCanSignIn(agency.data)}`);
