// The types of all endpoints in src/apis are used to check the mock server. TypeScript can't import a whole folder, so this
// script writes a list of its files.
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'

const LIST = 'server/core/apis.d.ts'
const declaresEndpoints = (file) => readFileSync(`src/apis/${file}`, 'utf8').includes("from './endpoint'")

const files = readdirSync('src/apis').filter((name) => name.endsWith('.ts') && declaresEndpoints(name))
const list = [
  '// Written by scripts/listApis.mjs, at each `npm start` and `npm test`.',
  ...files.map((name) => `export * from '@/apis/${name.slice(0, -3)}'`),
  '',
].join('\n')
if (!existsSync(LIST) || readFileSync(LIST, 'utf8') !== list) writeFileSync(LIST, list)
