import { pageList } from '../support/pageList.ts'

export default pageList([{ address: '/pages/index/Index', shows: '更多' }])
