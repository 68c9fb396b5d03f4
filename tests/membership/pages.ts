import { pageList } from '../support/pageList.ts'

export default pageList([
  {
    address: '/pages/home/becomeVip/becomeVip?columnId=12&courseId=2011&teacher=1',
    shows: /一家人的餐桌.*购买本专栏/s,
  },
  {
    address: '/pages/profile/vipAndColumnPage/VipAndColumnPage?type=VIP',
    shows: /立即支付（¥[\d.]+\/终身）/,
    user: 3,
  },
])
