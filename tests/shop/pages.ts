import { pageList } from '../support/pageList.ts'

export default pageList([
  {
    address: '/pages/grow/shopWebView/ShopWebView',
    shows: '家庭好物馆',
    records: (_, origin) => ({ shopLinkUrl: `${origin}/mall` }),
  },
])
