import { createServer } from 'node:http'
import { networkInterfaces } from 'node:os'
import { createServer as createVite } from 'vite'
import { signSettings } from './core/settings'
import { createStandIn } from './core/standIn'

/** The app and its stand-in server in one process, on one address. */
const port = Number(process.env.PORT || 5173)
const host = process.env.HOST || 'localhost'
/** Where the app opens: with `0.0.0.0` also from phones in the same network. */
function addresses() {
  if (host !== '0.0.0.0' && host !== '::') return [host]
  const others = Object.values(networkInterfaces()).flatMap((all) => all ?? [])
  return ['localhost', ...others.filter((one) => one.family === 'IPv4' && !one.internal).map((one) => one.address)]
}
const clock = () => new Date().toTimeString().slice(0, 8)
const server = createServer()
const giveUp = (why: string) => {
  console.error(why)
  process.exit(1)
}
if (!(port > 0 && port < 65536)) giveUp(`PORT has to be a number from 1 to 65535, not "${process.env.PORT}".`)
server.once('error', (error: NodeJS.ErrnoException) => {
  giveUp(
    error.code === 'EADDRINUSE'
      ? `Port ${port} is taken. Choose another: PORT=${port + 1} npm start`
      : `The server couldn't start: ${error.message}`,
  )
})
const standIn = await createStandIn({ ...signSettings(), log: (line) => console.log(`${clock()} ${line}`) })
const vite = await createVite({ mode: 'dev', server: { middlewareMode: true, ws: { server } }, appType: 'spa' })
server.on('request', async (request, response) => {
  // The app's own sources are Vite's; everything else is asked of the platform's server.
  if (!(await standIn.handle(request, response))) vite.middlewares(request, response)
})
// Last, for whoever knocks before there is somebody to answer waits for ever.
server.listen(port, host, () => {
  const links = addresses().map((one) => `http://${one}:${port}/`)
  console.log(
    `\n  Velmora is running: ${links.join(' and ')}\n  Log in with any phone number; the SMS code appears here.\n`,
  )
})
