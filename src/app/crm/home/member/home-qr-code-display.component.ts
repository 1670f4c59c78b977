export { QrCodeDisplayComponent as HomeQrCodeDisplayComponent } from '../../../ui/widgets/qr-code-display.component';
