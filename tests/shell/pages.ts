import { pageList } from '../support/pageList.ts'

export default pageList([{ address: '/pages/notFound/NotFound', shows: '系统正在升级维护中…' }])
