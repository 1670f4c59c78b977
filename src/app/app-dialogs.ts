export { provideAppDialogs } from './core/dialog/app-dialogs';
