import type { Database } from '../../core/database'
import { getSeedUser } from '../../core/users'
import type { Address } from './addresses'

/**
 * The addresses with which each new database starts. Tests refer to them by the constants in `tests/shop/seedData.ts`.
 *
 * 新疆 and 西藏 are remote provinces: the delivery costs more there, and the shop doesn't send all products.
 */
export function createAddressSeeds(db: Database): Address[] {
  const mainUserId = getSeedUser(db, 'main').userId
  return [
    {
      addressId: 1,
      userId: mainUserId,
      name: '陆晓雯',
      phone: '13800001000',
      province: '浙江省',
      city: '杭州市',
      county: '西湖区',
      street: '文三路88号桂花苑3幢502室',
      provinceCode: 33,
      cityCode: 3301,
      countyCode: '330106',
      isDefault: true,
    },
    {
      addressId: 2,
      userId: mainUserId,
      name: '陈建国',
      phone: '13900002000',
      province: '四川省',
      city: '成都市',
      county: '武侯区',
      street: '玉林南路12号2单元301',
      provinceCode: 51,
      cityCode: 5101,
      countyCode: '510107',
      isDefault: false,
    },
    {
      addressId: 3,
      userId: mainUserId,
      name: '李晓梅',
      phone: '13700003000',
      province: '新疆维吾尔自治区',
      city: '乌鲁木齐市',
      county: '天山区',
      street: '青年路66号',
      provinceCode: 65,
      cityCode: 6501,
      countyCode: '650102',
      isDefault: false,
    },
    {
      addressId: 4,
      userId: getSeedUser(db, 'customer').userId,
      name: '周暖暖',
      phone: '13800001002',
      province: '西藏自治区',
      city: '拉萨市',
      county: '城关区',
      street: '林廓北路20号',
      provinceCode: 54,
      cityCode: 5401,
      countyCode: '540102',
      isDefault: true,
    },
  ]
}
