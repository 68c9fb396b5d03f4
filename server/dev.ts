/**
 * `npm start`: runs the app and the mock server on the same port. Vite sends the files of the app. The environment
 * variables `PORT` and `HOST` change the address. With `HOST=0.0.0.0`, phones in the same network can open the app.
 */

import { createServer } from 'node:http'
import { networkInterfaces } from 'node:os'
import { createServer as createVite } from 'vite'
import { createMockServer } from './core/mockServer'
import { loadSignatureSettings } from './core/settings'

const port = Number(process.env.PORT || 5173)
const host = process.env.HOST || 'localhost'

const isValidPort = Number.isInteger(port) && port > 0 && port < 65536
if (!isValidPort) exitWithError(`PORT has to be a number from 1 to 65535, not "${process.env.PORT}".`)

const httpServer = createServer()
httpServer.once('error', (error: NodeJS.ErrnoException) => {
  const isPortTaken = error.code === 'EADDRINUSE'
  exitWithError(
    isPortTaken
      ? `Port ${port} is taken. Choose another: PORT=${port + 1} npm start`
      : `The server couldn't start: ${error.message}`,
  )
})

const mockServer = await createMockServer({
  ...loadSignatureSettings(),
  log: (line) => console.log(`${new Date().toLocaleTimeString('en-GB')} ${line}`),
})
// Vite sends its own messages, such as those about changed files, over the same port.
const vite = await createVite({
  mode: 'dev',
  server: { middlewareMode: true, ws: { server: httpServer } },
  appType: 'spa',
})
httpServer.on('request', async (request, response) => {
  const isHandled = await mockServer.handle(request, response)
  if (!isHandled) vite.middlewares(request, response)
})

// This comes last, because a request that arrived before the handler above was added would never get a response.
httpServer.listen(port, host, () => {
  const urls = getReachableHosts().map((name) => `http://${name}:${port}/`)
  console.log(`\n  Velmora is running: ${urls.join(' and ')}`)
  console.log('  Log in with any phone number. The SMS code appears here.\n')
})

/**
 * Returns the hosts under which the app can be opened. If the server accepts connections from other devices, these
 * include this computer's IP addresses.
 */
function getReachableHosts(): string[] {
  const isOpenToNetwork = host === '0.0.0.0' || host === '::'
  if (!isOpenToNetwork) return [host]
  const addresses = Object.values(networkInterfaces()).flatMap((list) => list ?? [])
  const externalAddresses = addresses.filter(({ family, internal }) => family === 'IPv4' && !internal)
  return ['localhost', ...externalAddresses.map(({ address }) => address)]
}

function exitWithError(message: string): never {
  console.error(message)
  process.exit(1)
}
