import { pageList } from '../support/pageList.ts'

/** The only page of the shell itself. */
export default pageList([{ path: '/pages/notFound/NotFound', expectedText: '系统正在升级维护中…' }])
