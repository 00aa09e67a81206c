package ui.frmwork;

public class COutOfMemoryException extends RuntimeException {
    public COutOfMemoryException(String message) {
        super(message);
    }
}
