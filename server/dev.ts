import { createServer } from 'node:http'
import { networkInterfaces } from 'node:os'
import { createServer as createVite } from 'vite'
import { createMockServer } from './core/mockServer'
import { loadSignatureSettings } from './core/settings'

/** Runs the app and the mock server in one process and on one port: `npm start`. */

const port = Number(process.env.PORT || 5173)
const host = process.env.HOST || 'localhost'

if (!(port > 0 && port < 65536)) exitWithError(`PORT has to be a number from 1 to 65535, not "${process.env.PORT}".`)

const server = createServer()
server.once('error', (error: NodeJS.ErrnoException) => {
  const isPortTaken = error.code === 'EADDRINUSE'
  exitWithError(
    isPortTaken
      ? `Port ${port} is taken. Choose another: PORT=${port + 1} npm start`
      : `The server couldn't start: ${error.message}`,
  )
})

const mockServer = await createMockServer({
  ...loadSignatureSettings(),
  log: (line) => console.log(`${new Date().toTimeString().slice(0, 8)} ${line}`),
})
const vite = await createVite({ mode: 'dev', server: { middlewareMode: true, ws: { server } }, appType: 'spa' })
server.on('request', async (request, response) => {
  const isHandled = await mockServer.handle(request, response)
  if (!isHandled) vite.middlewares(request, response)
})

// Listen only now. A request that arrived before the handler was added would never get a response.
server.listen(port, host, () => {
  const links = getHostNames().map((name) => `http://${name}:${port}/`)
  console.log(
    `\n  Velmora is running: ${links.join(' and ')}\n  Log in with any phone number; the SMS code appears here.\n`,
  )
})

/** With the host `0.0.0.0`, the app can also be opened on phones in the same network, by the address of this computer. */
function getHostNames(): string[] {
  const isOpenToNetwork = host === '0.0.0.0' || host === '::'
  if (!isOpenToNetwork) return [host]
  const addresses = Object.values(networkInterfaces()).flatMap((list) => list ?? [])
  const ownAddresses = addresses.filter(({ family, internal }) => family === 'IPv4' && !internal)
  return ['localhost', ...ownAddresses.map(({ address }) => address)]
}

function exitWithError(message: string): never {
  console.error(message)
  process.exit(1)
}
