import { definePages } from '../support/definePages.ts'

/** The maintenance page, which the app opens while the server is down. It is the only page without a subject. */
export default definePages([{ path: '/pages/notFound/NotFound', expectedText: '系统正在升级维护中…' }])
