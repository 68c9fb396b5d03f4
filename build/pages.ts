import type { Plugin } from 'vite'
import { pagePaths } from '../src/navigation/pageTable.ts'

const ID = 'virtual:pages'
/** Nearly every start ends on it, so it comes with the shell. */
const HOME = 'pages/index/Index'
/** The other page that the app starts on needs no table to be fetched first. */
const LOGIN = 'pages/appLogin/AppLogin'
/** Areas of a page or two share one table. */
const SMALL = 2

const loaders = (paths: string[]) => `import.meta.glob(${JSON.stringify(paths.map((path) => `/src/${path}.vue`))})`

/**
 * `virtual:pages` says where the code of each route is. Such a table names every file that a page needs,
 * so it comes area by area, and the first load doesn't grow with the pages.
 */
export function pageTables(): Plugin {
  const areas = new Map<string, string[]>()
  for (const path of pagePaths().filter((one) => one !== HOME && one !== LOGIN)) {
    const area = path.split('/')[1]
    areas.set(area, [...(areas.get(area) ?? []), path])
  }
  const tables = new Map([...areas].filter(([, paths]) => paths.length > SMALL))
  const others = [...areas.values()].filter((paths) => paths.length <= SMALL).flat()
  tables.set('others', others)

  return {
    name: 'page-tables',
    resolveId: (id) => (id.startsWith(ID) ? `\0${id}` : undefined),
    load(id) {
      if (!id.startsWith(`\0${ID}`)) return undefined
      const table = tables.get(id.slice(ID.length + 2).replace('-area', ''))
      if (table) return `export default ${loaders(table)}`
      const imports = [...tables.keys()].map((area) => `${area}: () => import('${ID}/${area}-area')`)
      return [
        `import home from '/src/${HOME}.vue'`,
        `export const first = { ...${loaders([LOGIN])}, '/src/${HOME}.vue': async () => ({ default: home }) }`,
        `export const areas = { ${imports.join(', ')} }`,
      ].join('\n')
    },
  }
}
