/*
 * Mounts the scratch gallery on `#app`, with Pinia and the theme installed first.
 */
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from './components/ScratchGallery.vue'
import { UiTheme } from './theme'
createApp(App).use(createPinia()).use(UiTheme).mount('#app')
