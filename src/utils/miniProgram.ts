/** WeChat's numbers for the versions of a mini program. */
const MINI_PROGRAM_TYPE = { RELEASE: 0, DEVELOPMENT: 1, TRIAL: 2 }

/**
 * Returns WeChat's number for a version, whose name comes from the server. Any other name, and no name, mean the
 * released version.
 */
export function getMiniProgramType(version?: string): number {
  if (version === 'develop') return MINI_PROGRAM_TYPE.DEVELOPMENT
  if (version === 'trial') return MINI_PROGRAM_TYPE.TRIAL
  return MINI_PROGRAM_TYPE.RELEASE
}

/**
 * Converts a page's path for WeChat's link element: `/pages/index/index?id=1` becomes `pages/index/index.html?id=1`.
 */
export function formatWechatOpenTagPath(path?: string): string {
  const [page, ...queryParts] = String(path ?? '')
    .trim()
    .replace(/^\/+/, '')
    .split('?')
  if (!page && !queryParts.length) return ''
  const htmlPage = page.endsWith('.html') ? page : `${page}.html`
  return [htmlPage, ...queryParts].join('?')
}
