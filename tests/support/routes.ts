/** The address of a page in the area `profile`: `profilePage('myInfo/MyInfo?id=1')`. */
export const profilePage = (page: string) => `/pages/profile/${page}`
