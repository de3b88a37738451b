import { startDevServer } from './index.ts';
import { whoCanSignIn } from './whoCanSignIn.ts';

const agency = await startDevServer({ port: Number(process.env.PORT ?? 4600) });
console.log(`The agency is open at ${agency.url}\n\n${whoCanSignIn(agency.data)}`);
