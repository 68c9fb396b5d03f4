import { createApp } from 'vue'
import { mirrorAddress, routeInAddress } from '@/navigation/address'
import { setPageLoader } from '@/navigation/stack'
import { watchAppState } from '@/platform/appState'
import { isIos } from '@/platform/system'
import App from './App.vue'
import { markMissingPictures } from './missingPictures'
import { dropPreloadLinks, pageLoader } from './pageLoader'
import { answerServer } from './reactions'
import { start } from './start'
import './style.css'

// An iPhone enlarges the page for every field whose type is below 16 px, and leaves it so. On Android this line would take
// away the zoom by two fingers.
if (isIos()) document.querySelector<HTMLMetaElement>('meta[name=viewport]')!.content += ', maximum-scale=1'
setPageLoader(pageLoader)
dropPreloadLinks()
answerServer()
watchAppState()
markMissingPictures()
start(routeInAddress())
createApp(App).mount('#app')
mirrorAddress()
