// Serves the program with a service whose clock is that of the stories.
import './clock.ts'

export { default } from '../../vite.config.ts'
