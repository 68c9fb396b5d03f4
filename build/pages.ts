import type { Plugin } from 'vite'
import { getPagePaths } from '../src/navigation/pageTable.ts'

const MODULE_ID = 'virtual:pages'

/** Rolldown and Vite expect this prefix for modules that a plugin generates. */
const RESOLVED_PREFIX = '\0'

/** The app nearly always starts on this page, so its code is a part of the app's first file. */
const HOME_PAGE = 'pages/index/Index'

/** The app starts on this page if nobody is logged in. */
const LOGIN_PAGE = 'pages/appLogin/AppLogin'

/** Areas with fewer pages share one table, called `others`. */
const MIN_PAGES_PER_TABLE = 3

/**
 * Generates the module `virtual:pages`, with the functions that load the code of each page. The type of the module is
 * in `src/app/pages.d.ts`.
 *
 * The app's areas, such as `home` in `pages/home/menu/Menu`, have a table each. The app loads it together with the
 * area's first page. A single table of all pages would slow down every start.
 */
export function pageTables(): Plugin {
  const tables = groupPages()
  return {
    name: 'page-tables',
    resolveId: (id) => (id.startsWith(MODULE_ID) ? RESOLVED_PREFIX + id : undefined),
    load(resolvedId) {
      if (resolvedId === RESOLVED_PREFIX + MODULE_ID) return createMainModule([...tables.keys()])
      const tablePrefix = `${RESOLVED_PREFIX}${MODULE_ID}/`
      if (!resolvedId.startsWith(tablePrefix)) return undefined // Not one of these modules.
      const tableName = resolvedId.slice(tablePrefix.length)
      return `export default ${createTable(tables.get(tableName)!)}`
    },
  }
}

/** Returns the paths of the pages by the name of their table. */
function groupPages(): Map<string, string[]> {
  const areas = new Map<string, string[]>()
  for (const path of getPagePaths()) {
    if (path === HOME_PAGE || path === LOGIN_PAGE) continue
    const area = path.split('/')[1]
    areas.set(area, [...(areas.get(area) ?? []), path])
  }
  const isLarge = (paths: string[]) => paths.length >= MIN_PAGES_PER_TABLE
  const tables = new Map([...areas].filter(([, paths]) => isLarge(paths)))
  tables.set('others', [...areas.values()].filter((paths) => !isLarge(paths)).flat())
  return tables
}

function createMainModule(tableNames: string[]): string {
  const tableLoaders = tableNames.map((name) => `'${name}': () => import('${MODULE_ID}/${name}')`)
  return [
    // The home page is imported directly, so that its code is in the app's first file.
    `import home from '/src/${HOME_PAGE}.vue'`,
    `export const startPages = { ...${createTable([LOGIN_PAGE])}, '/src/${HOME_PAGE}.vue': async () => ({ default: home }) }`,
    `export const tableLoaders = { ${tableLoaders.join(', ')} }`,
  ].join('\n')
}

/**
 * Returns the code of a table. Vite replaces `import.meta.glob` with an object that has a loading function for each
 * file.
 */
function createTable(paths: string[]): string {
  const files = paths.map((path) => `/src/${path}.vue`)
  return `import.meta.glob(${JSON.stringify(files)})`
}
