/**
 * The employee who answers users' questions. The app shows these contact details next to lessons and after a purchase.
 */
export const assistant = {
  name: '小维老师',
  telephone: '13800001199',
  avatar: '/static/avatar/34.png',
}
