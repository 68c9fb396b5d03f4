import { family, refuse } from '../core/family'

export default family({
  settings: ({ me }) => ({ telephone: me().telephone || refuse(1, '请先绑定手机号') }),
})
