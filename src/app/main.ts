import { createApp } from 'vue'
import { getRouteFromAddressBar, syncBrowserHistory } from '@/navigation/browserHistory'
import { setPageLoader } from '@/navigation/pageCode'
import { isIos } from '@/platform/system'
import App from './App.vue'
import { markMissingPictures } from './missingPictures'
import { loadPageCode, removePreloadLinks } from './pageLoader'
import { startApp } from './start'
import './style.css'

// iOS zooms in on every text field whose font is smaller than 16 px, and doesn't zoom out again. On Android this
// setting would disable zooming with two fingers.
if (isIos()) document.querySelector<HTMLMetaElement>('meta[name=viewport]')!.content += ', maximum-scale=1'
setPageLoader(loadPageCode)
removePreloadLinks()
markMissingPictures()
startApp(getRouteFromAddressBar())
createApp(App).mount('#app')
syncBrowserHistory()
